/**
 * Values in records of the REST services, under the services' own names and with their unusual spellings. The app
 * doesn't use this file.
 */

export { DeviceAccessRoleEnum } from '@/base/catalogue/access';
export { FeatureCompatibilityNameEnum } from '@/base/catalogue/features';
export {
  SectionActionCommandEnum,
  SectionConditionCodeEnum,
  SectionPropertiesConditionEnum,
  StepActionCommandEnum,
  StepPropertiesConditionEnum,
} from '@/state/guidedCooking/model';
export { StepConditionCodeEnum } from '@/state/unused/guidedCooking';
export { CalculatorAppTreeNodeTypeEnum, CalculatorAppTreeSectionTypeEnum } from './calculatorEnums';

/**
 * Declared apart from `CalculatorAppTreeNodeTypeEnum`, though the values are equal: a new node
 * type has to be added to each of them.
 */
export const CookAgainGetResultNodeNodeTypeEnum = {
  Root: 'root',
  Internal: 'internal',
  External: 'external',
} as const;

export const CookAgainGetResultNodeSectionTypeEnum = {
  Regular: 'regular',
  Carousel: 'carousel',
} as const;

/**
 * The value is capitalized, unlike most texts here, and comparisons are case-sensitive: 'earlier'
 * wouldn't match.
 */
export const DeleteNotification200ResponseDataInnerTitleEnum = {
  Earlier: 'Earlier',
} as const;

/**
 * Has the same literals as `DeviceCategoryTypeEnum` below, so TypeScript accepts a value of one
 * where the other is expected.
 */
export const DeviceModelTypeEnum = {
  Appliance: 'appliance',
  Accessory: 'accessory',
} as const;

/**
 * The key leaves out the hyphens, so a model number can't be rebuilt from it. Compare with the
 * value.
 */
export const DeviceWithinRecipeModelNumberEnum = {
  Tp216Wifi: 'TP21-6-WIFI',
} as const;

/**
 * Language tags with a hyphen and an upper-case region: 'fr-ca' or 'fr_CA' wouldn't be equal to
 * the second one.
 */
export const LanguageCodeEnum = {
  En: 'en',
  FrCa: 'fr-CA',
} as const;

/**
 * The text keys below end in `_time` or `_temp` only. None of them belongs to 'percent'.
 */
export const NotificationCategoryBasedOnEnum = {
  Temp: 'temp',
  Time: 'time',
  Percent: 'percent',
} as const;

/** Text keys of the thermometer's reminders. */
export const NotificationCategoryTextEnum = {
  TransferFoodTime: 'transfer_food_time',
  FlipFoodTime: 'flip_food_time',
  ShakeFoodTime: 'shake_food_time',
  BasteFoodTime: 'baste_food_time',
  BrushFoodTime: 'brush_food_time',
  TopFoodTime: 'top_food_time',
  RotatePanTime: 'rotate_pan_time',
  RotateTrayTime: 'rotate_tray_time',
  CoverFoilTime: 'cover_foil_time',
  CoverLidTime: 'cover_lid_time',
  RemoveFoilTime: 'remove_foil_time',
  BrushSauceTime: 'brush_sauce_time',
  InsertFoodTime: 'insert_food_time',
  ChangeRackTime: 'change_rack_time',
  CheckFoodTime: 'check_food_time',
  RemoveFoodTime: 'remove_food_time',
  WrapFoodTime: 'wrap_food_time',
  TransferOvenTime: 'transfer_oven_time',
  BrushFoodTemp: 'brush_food_temp',
  TopFoodTemp: 'top_food_temp',
  TransferFoodTemp: 'transfer_food_temp',
  FlipFoodTemp: 'flip_food_temp',
  TransferOvenTemp: 'transfer_oven_temp',
  WrapFoodTemp: 'wrap_food_temp',
  RemoveFoilTemp: 'remove_foil_temp',
  RotateTrayTemp: 'rotate_tray_temp',
  BasteFoodTemp: 'baste_food_temp',
  RotatePanTemp: 'rotate_pan_temp',
  CoverFoilTemp: 'cover_foil_temp',
  BrushSauceTemp: 'brush_sauce_temp',
  InsertFoodTemp: 'insert_food_temp',
  ChangeRackTemp: 'change_rack_temp',
  CheckFoodTemp: 'check_food_temp',
  RemoveFoodTemp: 'remove_food_temp',
} as const;

export const NotificationDataTypeEnum = {
  Recipe: 'recipe',
  Navigation: 'navigation',
  DeviceSharing: 'device_sharing',
} as const;

/**
 * The keys drop the 'TV12-' that all values begin with. Compare whole values, not beginnings:
 * 'TV12-PRC-01' is also the start of 'TV12-PRC-01-C446', 'TV12-PRC-01-CCG1' and
 * 'TV12-PRC-01-CCG1-GR', which are variants of their own.
 */
export const ProbeModelVariantEnum = {
  Pr01: 'TV12-PR-01',
  Pr02: 'TV12-PR-02',
  Pr03: 'TV12-PR-03',
  Qpr01: 'TV12-QPR-01',
  Qpr02: 'TV12-QPR-02',
  Qpr03: 'TV12-QPR-03',
  Prc01: 'TV12-PRC-01',
  Prc01C446: 'TV12-PRC-01-C446',
  Prc01Ccg1: 'TV12-PRC-01-CCG1',
  Prc01Ccg1Gr: 'TV12-PRC-01-CCG1-GR',
  Prc02: 'TV12-PRC-02',
  Prc02Gr: 'TV12-PRC-02-GR',
  Prc03: 'TV12-PRC-03',
  Prc04: 'TV12-PRC-04',
  Prd01: 'TV12-PRD-01',
  Prd01C446: 'TV12-PRD-01-C446',
  Prd01Ccg1: 'TV12-PRD-01-CCG1',
  Prd02: 'TV12-PRD-02',
  Prd03: 'TV12-PRD-03',
  Prd04: 'TV12-PRD-04',
} as const;

export const RecipeScreenComponentTypeComponentEnum = {
  Carousel: 'carousel',
  FeaturedVideo: 'featured_video',
  IconList: 'icon_list',
  Scrolling: 'scrolling',
} as const;

/**
 * Written differently from `NotificationCategoryBasedOnEnum`, which has 'percent' and 'time' for a
 * similar distinction. A value of one never equals a value of the other, so they need a mapping
 * between them.
 */
export const TimerTypeEnum = {
  PercentageBased: 'Percentage-Based',
  TimeBased: 'Time-Based',
} as const;

export const DeviceCategoryTypeEnum = { Appliance: 'appliance', Accessory: 'accessory' } as const;

/**
 * The values are upper case and the keys aren't, so look up a code among the values: 'SC' is found
 * under `Sc`.
 */
export const DeviceShortCodeEnum = { Sc: 'SC', St: 'ST', So: 'SO' } as const;
