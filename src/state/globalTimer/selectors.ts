import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { createSelector } from '@/state/access/createSelector';
import {
  guidedIdSelector,
  guidedSessionTimerIdsSelector,
  progressIndexSelector,
} from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import type { GuidedTimer } from './types';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}
interface ForStep extends ForRecipe {
  index?: number;
}

/** All timers, keyed by `guidedId` and then by timer id. */
export const allTimersSelector = (state: RootState) => state.GlobalTimer.timers;

/** The timers of a guided recipe by id. Undefined if it has none. */
export const guidedCookingTimersSelector = (
  state: RootState,
  props: ForRecipe,
): Record<string, GuidedTimer> | undefined => allTimersSelector(state)[guidedIdSelector(state, props)];

/** The timers of a guided recipe in the order of its steps. Undefined if it has none. */
export const timersForAllStepsSelector = createSelector(
  [guidedCookingTimersSelector, guidedSessionTimerIdsSelector],
  (timers, idsByStep) => timers && Object.values(idsByStep ?? {}).flatMap((timerId) => timers[timerId] ?? []),
);

const getTimer = (timers: readonly GuidedTimer[] | undefined, index: number | undefined) =>
  index === undefined ? undefined : timers?.find(({ stepNumber }) => stepNumber === index + 1);

export const timerFromGuidedSessionSelector = (state: RootState, props: ForStep) =>
  getTimer(timersForAllStepsSelector(state, props), props.index);
export const optionalTimerFromProgressIndexSelector = (state: RootState, props: ForRecipe) =>
  getTimer(timersForAllStepsSelector(state, props), progressIndexSelector(state, props));
export const optionalTimerFinishedSelector = (state: RootState, props: ForRecipe) =>
  optionalTimerFromProgressIndexSelector(state, props)?.timerFinished;

/** Whether the timer has started and hasn't ended. It may be paused. */
const isActive = ({ initial, timerFinished }: GuidedTimer) => !initial && !timerFinished;

export const activeTimersSelector = createSelector([timersForAllStepsSelector], (timers) =>
  timers?.filter(isActive),
);
/**
 * The active timers that are shown. Timers of sear and sauté steps are hidden, because these steps end when the food
 * looks right.
 */
export const displayActiveTimersSelector = createSelector([activeTimersSelector], (timers) =>
  timers?.filter(({ cookingMethod }) => Number(cookingMethod ?? Number.NaN) !== COOKING_METHOD.SEAR_SAUTE),
);
export const displayActiveTimerSelector = (state: RootState, props: ForStep): GuidedTimer | undefined =>
  displayActiveTimersSelector(state, props)?.[props.index ?? 0];
export const displayActiveTimerStepNumberSelector = (state: RootState, props: ForStep): number =>
  displayActiveTimerSelector(state, props)?.stepNumber ?? 1;

export function activeStepActionTimerSelector(state: RootState, props: ForRecipe): GuidedTimer | undefined {
  const stepNumber = progressIndexSelector(state, props) + 1;
  return Object.values(guidedCookingTimersSelector(state, props) ?? {}).find(
    (timer) => timer.stepNumber === stepNumber && isActive(timer),
  );
}
