import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isCookHeardSelector } from '@/state/process/heard';
import type { RootState } from '@/state/slices';
import type { GuidedTimer } from './types';

interface OfRecipe {
  recipeId?: string;
  guidedId?: string;
  timer: Pick<GuidedTimer, 'smart'> | undefined;
}

/** Whether a recipe's timer tells how the food is: one that an appliance leads doesn't while nobody hears that. */
export const isTimerHeardSelector = (state: RootState, { timer, ...recipe }: OfRecipe): boolean =>
  !timer?.smart || isCookHeardSelector(state, { deviceId: currentDeviceIdSelector(state, recipe) });
