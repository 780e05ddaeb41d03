import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';

/**
 * Returns the settings that a cooking function supports. Undefined for cooking functions of newer ovens that this app
 * doesn't know.
 */
export function getCookingFunctionSettings(method: { cooking_method?: unknown } | undefined) {
  const functions: Partial<Record<string, CookingFunction>> = cookingFunctions;
  return functions[String(method?.cooking_method)]?.settings;
}
