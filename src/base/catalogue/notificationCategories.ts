/**
 * What an alert is about. Texts use these numbers as keys (`notificationCategory` in `common.json`). 14 to 49 are
 * reserved for presets and recipes, which bring their own texts.
 */
export const NOTIFICATION_CATEGORY_NUM = {
  REMOVE_FROM_HEAT: 0,
  FLIP_FOOD: 1,
  TRANSFER_FOOD_TO_OVEN: 2,
  TRANSFER_FOOD_TO_INDIRECT_HEAT: 3,
  TRANSFER_FOOD: 4,
  WRAP_FOOD_IN_FOIL: 5,
  REMOVE_FOIL_FROM_FOOD: 6,
  ROTATE_PAN: 7,
  BRUSH_FOOD_WITH_SAUCE: 8,
  COVER_PAN: 9,
  ADJUST_COOKING_TEMPERATURE: 10,
  REST_TIME_COMPLETE: 11,
  AMBIENT_RISE: 12,
  AMBIENT_DROP: 13,
} as const;
