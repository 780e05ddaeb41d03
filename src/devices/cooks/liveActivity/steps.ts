/*
 * Holds the translation keys of the steps and the tables that lead to them from a notification
 * category or an oven's cooking method. The builders in content.ts look keys up here, and a value
 * without an entry gives no step. Each key needs a text in the widget's string catalogue, which a
 * test checks.
 */
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import type { TableOf } from '@/base/tableOf';

/** Translation keys of the steps. The live activity translates them itself. */
export const StepTranslationKey = {
  STEP_PLACE_FOOD: 'stepPlaceFood',
  STEP_PREHEATING: 'stepPreheating',
  STEP_REMOVE: 'stepRemove',
  STEP_COOK_COMPLETE: 'stepCookComplete',
  STEP_FLIP: 'stepFlip',
} as const;

const { STEP_REMOVE, STEP_COOK_COMPLETE, STEP_FLIP } = StepTranslationKey;

/**
 * The two ambient temperature alerts are left out, so they don't announce a step.
 */
type StepCategory = Exclude<
  (typeof Category)[keyof typeof Category],
  typeof Category.AMBIENT_RISE | typeof Category.AMBIENT_DROP
>;

/**
 * The end of the rest shares its key with the end of a cook.
 */
export const notificationCategoryTranslationKeyMap: TableOf<StepCategory, string> = {
  [Category.REMOVE_FROM_HEAT]: STEP_REMOVE,
  [Category.FLIP_FOOD]: STEP_FLIP,
  [Category.TRANSFER_FOOD_TO_OVEN]: 'stepTransferToOven',
  [Category.TRANSFER_FOOD_TO_INDIRECT_HEAT]: 'stepTransferToIndirectHeat',
  [Category.TRANSFER_FOOD]: 'stepTransfer',
  [Category.WRAP_FOOD_IN_FOIL]: 'stepWrapInFoil',
  [Category.REMOVE_FOIL_FROM_FOOD]: 'stepRemoveFoil',
  [Category.ROTATE_PAN]: 'stepRotatePan',
  [Category.BRUSH_FOOD_WITH_SAUCE]: 'stepBrushWithSauce',
  [Category.COVER_PAN]: 'stepCoverPan',
  [Category.ADJUST_COOKING_TEMPERATURE]: 'stepAdjustTemperature',
  [Category.REST_TIME_COMPLETE]: STEP_COOK_COMPLETE,
};

/**
 * Read for the method that follows the current one, so METHOD_BROIL after baking gives stepBroil.
 */
export const cookingMethodTranslationKeyMap: TableOf<CookingMethod, string> = {
  [CookingMethod.AirFry]: 'stepAirFry',
  [CookingMethod.Bake]: 'stepBake',
  [CookingMethod.Roast]: 'stepRoast',
  [CookingMethod.Broil]: 'stepBroil',
  [CookingMethod.AirBroil]: 'stepAirBroil',
  [CookingMethod.Toast]: 'stepToast',
  [CookingMethod.Dehydrate]: 'stepDehydrate',
  [CookingMethod.Proof]: 'stepProof',
  [CookingMethod.Reheat]: 'stepReheat',
  [CookingMethod.KeepWarm]: 'stepKeepWarm',
  [CookingMethod.SlowCook]: 'stepSlowCook',
};
