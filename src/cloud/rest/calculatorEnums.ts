/** Values in records of the calculator service. */

export { CalculatorTypeCalculatorTypeEnum } from '@/state/calculator/types';

export const CalculatorAppTreeSectionKeyEnum = {
  Category: 'category',
  SubCategory: 'sub_category',
  Type: 'type',
  Cut: 'cut',
  Prep: 'prep',
  Freshness: 'freshness',
  Thickness: 'thickness',
  CookingMethod: 'cooking_method',
  Doneness: 'doneness',
  Amount: 'amount',
  Weight: 'weight',
  CookingAppliance: 'cooking_appliance',
} as const;

export const CalculatorTypeTypeEnum = {
  App: 'app',
} as const;
