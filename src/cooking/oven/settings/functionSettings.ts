import { type CookingFunction, cookingFunctions } from '@/base/catalogue/cookingFunctions';

/** What a function has. Newer ovens may report one that the app doesn't know. */
export function getFunctionSettings(method: { cooking_method?: unknown } | undefined) {
  const functions: Partial<Record<string, CookingFunction>> = cookingFunctions;
  return functions[String(method?.cooking_method)]?.settings;
}
