import {
  type ByCategory,
  type DEVICE_CATEGORY_NAME,
  SMART_COOKER_CATEGORY,
  SMART_THERMOMETER_CATEGORY,
  SMART_TOAF_CATEGORY,
} from './appliances';

/** Short codes for appliance categories. Translation keys contain them, to select the text for an appliance. */
export const DeviceCategoryShortCodeMap: ByCategory<keyof typeof DEVICE_CATEGORY_NAME> = {
  [SMART_COOKER_CATEGORY]: 'SC',
  [SMART_THERMOMETER_CATEGORY]: 'ST',
  [SMART_TOAF_CATEGORY]: 'SO',
};

export const DeviceShortCodeCategoryMap = {
  SC: SMART_COOKER_CATEGORY,
  ST: SMART_THERMOMETER_CATEGORY,
  SO: SMART_TOAF_CATEGORY,
} as const;

export const getShortCode = (categoryId: string | undefined) => DeviceCategoryShortCodeMap[categoryId ?? ''];
