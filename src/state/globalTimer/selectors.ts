import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { guidedIdSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import type { GuidedTimer } from './types';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}

/** By guided id and timer id. */
export const allTimersSelector = (state: RootState) => state.GlobalTimer.timers;

/** The timers of a guided recipe by their ids; nothing when it has none. */
export const guidedCookingTimersSelector = (
  state: RootState,
  props: ForRecipe,
): Record<string, GuidedTimer> | undefined => allTimersSelector(state)[guidedIdSelector(state, props)];

/** The timers of a guided recipe in the order of its steps; nothing when it has none. */
export function stepTimersSelector(state: RootState, props: ForRecipe): GuidedTimer[] | undefined {
  const guidedId = guidedIdSelector(state, props);
  const timers = state.GlobalTimer.timers[guidedId];
  const idsByStep = state.GuidedCooking.guidedSessions[guidedId]?.timers;
  return timers && Object.values(idsByStep ?? {}).flatMap((timerId) => timers[timerId] ?? []);
}

/** Sear and sauté steps are over when the food looks right, so nobody is shown their timers. */
const isDisplayed = ({ initial, timerFinished, cookingMethod }: GuidedTimer) =>
  !initial && !timerFinished && cookingMethod !== COOKING_METHOD.SEAR_SAUTE;

/** The timer that stands at `index` among those of a recipe that run or are paused, and are shown. */
export const displayActiveTimerSelector = (
  state: RootState,
  { index, ...props }: ForRecipe & { index: number },
): GuidedTimer | undefined => stepTimersSelector(state, props)?.filter(isDisplayed)[index];
