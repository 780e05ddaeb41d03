import type { Recipe } from './types';

/**
 * Returns the model numbers of the appliances that a recipe is written for. Older recipes have no list, only
 * `device_used`.
 */
export function getRecipeModelNumbers({
  devices = [],
  device_used,
}: Partial<Pick<Recipe, 'devices' | 'device_used'>> = {}): string[] {
  const models = devices.flatMap(({ model_number }) => model_number || []);
  return models.length > 0 || !device_used ? models : [device_used];
}
