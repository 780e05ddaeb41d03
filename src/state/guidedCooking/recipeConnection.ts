import type { GuidedTimer } from '@/state/globalTimer/types';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import type { RootState } from '@/state/slices';
import { currentDeviceIdSelector, subDeviceIdSelector } from './selectors';

interface Recipe {
  recipeId?: string;
  guidedId?: string;
}

/** Whether the readings and times of the recipe's appliance are current. */
export const isRecipeConnectedSelector = (state: RootState, recipe: Recipe): boolean =>
  isCookConnectedSelector(state, {
    deviceId: currentDeviceIdSelector(state, recipe),
    probeAddress: subDeviceIdSelector(state, recipe),
  });

/** Whether a recipe's timer is current. If an appliance controls the timer, the appliance has to be online. */
export const isTimerCurrentSelector = (
  state: RootState,
  { timer, ...recipe }: Recipe & { timer: Pick<GuidedTimer, 'smart'> | undefined },
): boolean => !timer?.smart || isRecipeConnectedSelector(state, recipe);
