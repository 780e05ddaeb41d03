import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';
import type { ChosenMethod } from './types';

/** What a function has. Newer ovens may report one that the app doesn't know. */
export function getFunctionSettings(method: Pick<ChosenMethod, 'cooking_method'> | undefined) {
  const functions: Partial<Record<string, CookingFunction>> = cookingFunctions;
  return functions[String(method?.cooking_method)]?.settings;
}
