import type { RootState } from '@/state/slices';

/** Whether a guided recipe is ending its cook at this moment. */
export const cancelDeviceLoadingSelector = (state: RootState) =>
  !!state.GuidedCooking.cancelDeviceState?.loading;

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}

export const guidedIdSelector = ({ GuidedCooking }: RootState, { recipeId, guidedId }: ForRecipe): string =>
  guidedId || (GuidedCooking.activeRecipes[recipeId ?? '']?.guidedId ?? '');

/** The step after the last one that is done, from 0; it stays on the last step. */
export function progressIndexSelector(state: RootState, props: ForRecipe): number {
  const { progress = [] } = state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)] ?? {};
  return Math.max(0, Math.min(progress.lastIndexOf(true) + 1, progress.length - 1));
}

export function isLinkedToGuidedCookingSelector(state: RootState, props: ForRecipe): boolean {
  const session = state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)];
  return !!Object.values(session?.connectedDevices ?? {})[0]?.isLinkedToGuidedCooking;
}
