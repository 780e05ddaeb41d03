import { ApplianceSessionState, DeviceState } from '@/base/catalogue/ovenStates';
import { hasFullTimeLeft } from '@/devices/cooks/ovenEnd';
import { deviceApplianceStateSelector, deviceDeviceStateSelector } from '@/state/device/selectors';
import { currentDeviceIdSelector, guidedIdSelector } from '@/state/guidedCooking/selectors';
import { isCookingSomethingElse } from '@/state/process/cookOwner';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';

interface ForRecipe {
  recipeId: string;
}

/** Whether the recipe's oven is cooking something else. Ovens accept only one cook at a time. */
export const hasOtherCookSelector = (state: RootState, props: ForRecipe): boolean =>
  isCookingSomethingElse(state, {
    deviceId: currentDeviceIdSelector(state, props),
    guidedId: guidedIdSelector(state, props),
  });

/**
 * Returns the state of the recipe's cook. Undefined if the oven has another cook. With its door open the oven only
 * reports a pause, so this returns PREHEAT if it still has to heat up.
 */
export function recipeOvenCookStateSelector(state: RootState, props: ForRecipe): string | undefined {
  if (hasOtherCookSelector(state, props)) return undefined;
  const reportedState = deviceApplianceStateSelector(state, {
    deviceId: currentDeviceIdSelector(state, props),
  });
  const process = uniqueProcessSelector(state, { processId: guidedIdSelector(state, props) });
  const isHeatingUp =
    reportedState === ApplianceSessionState.PAUSE && hasFullTimeLeft(process?.cookingSessions?.[0]);
  return isHeatingUp ? ApplianceSessionState.PREHEAT : reportedState;
}

/**
 * Returns the state of the recipe's oven. STANDBY also means that the oven has another cook, or has aborted the
 * recipe's cook, which it still reports for a while.
 */
export function recipeOvenStateSelector(state: RootState, props: ForRecipe): string | undefined {
  const hasAborted = recipeOvenCookStateSelector(state, props) === ApplianceSessionState.ERROR;
  if (hasAborted || hasOtherCookSelector(state, props)) return DeviceState.STANDBY;
  return deviceDeviceStateSelector(state, { deviceId: currentDeviceIdSelector(state, props) });
}
