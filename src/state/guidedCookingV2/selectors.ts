import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import { createSelector } from '@/state/access/createSelector';
import type { RootState } from '@/state/slices';

export const selectConnectedDevice = ({ GuidedCookingV2 }: RootState) =>
  GuidedCookingV2.session?.connectedDevice;
export const selectSelectedProbe = (state: RootState) => selectConnectedDevice(state)?.selectedProbe;
export const selectProbeSettings = (state: RootState) => selectConnectedDevice(state)?.probeSettings;
/** Until the recipe moves on: an appliance that cooks moves it on once for each command. */
export const selectHasSentCookCommand = (state: RootState) =>
  selectConnectedDevice(state)?.hasSentCookCommand ?? false;

const selectRecipe = ({ GuidedCookingV2 }: RootState) => GuidedCookingV2.session?.recipe;

/** The kinds of appliances that the recipe uses, the first one first. */
export const selectSupportedCategories = createSelector([selectRecipe], (recipe) => {
  const steps = recipe?.['torvel:instructions']?.flatMap((section) => section.steps) ?? [];
  const categories = steps.map(
    ({ appliance_instruction: { device_category = '' } = {} }) => DeviceModelCategoryMap[device_category],
  );
  return [...new Set(categories.filter((category) => category !== undefined))];
});
