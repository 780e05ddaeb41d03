import type { GuidedTimer } from '@/state/globalTimer/types';
import { isCookHeardSelector } from '@/state/process/heard';
import type { RootState } from '@/state/slices';
import { currentDeviceIdSelector, subDeviceIdSelector } from './selectors';

interface Recipe {
  recipeId?: string;
  guidedId?: string;
}

/** Whether the readings and times of the appliance that cooks for a recipe hold now. */
export const isRecipeHeardSelector = (state: RootState, recipe: Recipe): boolean =>
  isCookHeardSelector(state, {
    deviceId: currentDeviceIdSelector(state, recipe),
    probeAddress: subDeviceIdSelector(state, recipe),
  });

/** Whether a recipe's timer tells how the food is: one that an appliance leads doesn't while nobody hears that. */
export const isTimerHeardSelector = (
  state: RootState,
  { timer, ...recipe }: Recipe & { timer: Pick<GuidedTimer, 'smart'> | undefined },
): boolean => !timer?.smart || isRecipeHeardSelector(state, recipe);
