import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { hasWholeTimeLeft } from '@/devices/cooks/ovenEnd';
import { deviceApplianceStateSelector, deviceDeviceStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { cooksForOthers } from '@/state/process/whose';
import type { RootState } from '@/state/slices';

interface ForRecipe {
  recipeId: string;
}

/** The recipe's oven has a cook that isn't the recipe's, and takes no other. */
export const worksForOthersSelector = (state: RootState, props: ForRecipe): boolean =>
  cooksForOthers(state, {
    deviceId: currentDeviceIdSelector(state, props),
    guidedId: guidedIdSelector(state, props),
  });

/** How far it is with the recipe's cook. An oven whose door is open says only that it stands, also when it still has to get hot. */
export function recipeOvenCookSelector(state: RootState, props: ForRecipe): string | undefined {
  if (worksForOthersSelector(state, props)) return undefined;
  const told = deviceApplianceStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
  const process = uniqueProcessSelector(state, { processId: guidedIdSelector(state, props) });
  const isToGetHot = told === ApplianceSessionState.PAUSE && hasWholeTimeLeft(process?.cookingSessions?.[0]);
  return isToGetHot ? ApplianceSessionState.PREHEAT : told;
}

/**
 * What the recipe's oven does, as far as the recipe is concerned: one that cooks for somebody else stands by, and so does one that has
 * broken off its cook, which it still shows for a while.
 */
export function recipeOvenSelector(state: RootState, props: ForRecipe): string | undefined {
  const hasGivenUp = recipeOvenCookSelector(state, props) === ApplianceSessionState.ERROR;
  if (hasGivenUp || worksForOthersSelector(state, props)) return DeviceState.STANDBY;
  return deviceDeviceStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
}
