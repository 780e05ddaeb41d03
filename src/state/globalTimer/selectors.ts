import { guidedIdSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import type { GuidedTimer } from './types';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}

/** The timers of a guided recipe in the order of its steps; nothing when it has none. */
export function stepTimersSelector(state: RootState, props: ForRecipe): GuidedTimer[] | undefined {
  const guidedId = guidedIdSelector(state, props);
  const timers = state.GlobalTimer.timers[guidedId];
  const idsByStep = state.GuidedCooking.guidedSessions[guidedId]?.timers;
  return timers && Object.values(idsByStep ?? {}).flatMap((timerId) => timers[timerId] ?? []);
}
