import {
  type ByCategory,
  SMART_COOKER_CATEGORY,
  SMART_COOKER_MODEL_PREFIX,
  SMART_THERMOMETER_CATEGORY,
  SMART_THERMOMETER_MODEL_PREFIX,
  SMART_TOAF_CATEGORY,
  SMART_TOAF_MODEL_PREFIX,
} from '@/base/catalogue/appliances';

const categories = new Map([
  [SMART_COOKER_MODEL_PREFIX, SMART_COOKER_CATEGORY],
  [SMART_TOAF_MODEL_PREFIX, SMART_TOAF_CATEGORY],
  [SMART_THERMOMETER_MODEL_PREFIX, SMART_THERMOMETER_CATEGORY],
]);

/** Returns the appliance category for the code that a recipe uses, such as "TV11". */
export const getDeviceCategory = (code: string | undefined): string | undefined => categories.get(code ?? '');

/** For each appliance category, the model to offer if the user has to choose an appliance for a recipe. */
export const CATEGORY_MODEL_MAP: ByCategory<string> = {
  [SMART_COOKER_CATEGORY]: 'TP21-6-WIFI',
  [SMART_THERMOMETER_CATEGORY]: 'TV12-1-HUB',
  [SMART_TOAF_CATEGORY]: 'TV11',
};

export const getModelNumberFromCategory = (category: string): string | undefined =>
  CATEGORY_MODEL_MAP[category];
