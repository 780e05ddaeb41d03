import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import {
  selectApplianceCategory,
  selectConnectedDevice,
  selectIsTV12OnlyRecipe,
} from '@/state/guidedCookingV2/selectors';
import type { RootState } from '@/state/slices';

export const linkedDeviceIdSelector = (state: RootState): string =>
  selectConnectedDevice(state)?.deviceId ?? '';

/** By the linked appliance, or the one that the recipe names first. */
export function recipeKindSelector(state: RootState): 'thermometer' | 'cooker' | 'oven' {
  const category = selectApplianceCategory(state);
  if (selectIsTV12OnlyRecipe(state) || category === SMART_THERMOMETER_CATEGORY) return 'thermometer';
  return category === SMART_COOKER_CATEGORY ? 'cooker' : 'oven';
}
