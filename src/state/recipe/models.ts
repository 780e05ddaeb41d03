import type { Recipe } from './types';

/** The models that a recipe is written for, the first one first. Older recipes name a single one, and list none. */
export function getRecipeModels({
  devices = [],
  device_used,
}: Partial<Pick<Recipe, 'devices' | 'device_used'>> = {}): string[] {
  const models = devices.flatMap(({ model_number }) => model_number || []);
  return models.length > 0 || !device_used ? models : [device_used];
}
