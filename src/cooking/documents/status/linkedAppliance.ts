import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import {
  selectConnectedDevice,
  selectIsTV12OnlyRecipe,
  selectSupportedCategories,
} from '@/state/guidedCookingV2/selectors';
import type { RootState } from '@/state/slices';

export const linkedDeviceIdSelector = (state: RootState): string =>
  selectConnectedDevice(state)?.deviceId ?? '';

/** By the appliance that the recipe names first. */
export function recipeKindSelector(state: RootState): 'thermometer' | 'cooker' | 'oven' {
  const [category] = selectSupportedCategories(state);
  if (selectIsTV12OnlyRecipe(state) || category === SMART_THERMOMETER_CATEGORY) return 'thermometer';
  return category === SMART_COOKER_CATEGORY ? 'cooker' : 'oven';
}
