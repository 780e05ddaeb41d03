/** How a cook was set up, as appliances and the cooking history store it. */
export const COOKING_CATEGORY = {
  PRESET: 0,
  FAVORITE: 1,
  MANUAL: 2,
  GUIDED_COOKING: 3,
  CALCULATOR: 4,
} as const;
export type CookingCategory = (typeof COOKING_CATEGORY)[keyof typeof COOKING_CATEGORY];
