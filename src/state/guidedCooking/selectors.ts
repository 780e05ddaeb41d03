import { createSelector } from '@/state/access/createSelector';
import type { PromiseState } from '@/state/access/promiseState';
import type { Recipe } from '@/state/recipe/types';
import type { RootState } from '@/state/slices';
import { createIngredientStepList } from './ingredients';
import { type GuidedRequestKey, type RequestTarget, targetKey } from './types';

interface ForRecipe {
  recipeId?: string;
  guidedId?: string;
}

/** The state of a kind of request: of one recipe's or appliance's, or without one the latest of anybody's. */
const requestState =
  (key: GuidedRequestKey) =>
  ({ GuidedCooking }: RootState, target: RequestTarget = {}): PromiseState | undefined => {
    const request = GuidedCooking[key];
    const own = targetKey(GuidedCooking, target);
    return own ? request?.byTarget?.[own] : request;
  };
const isLoading = (key: GuidedRequestKey) => {
  const select = requestState(key);
  return (state: RootState, target?: RequestTarget): boolean => !!select(state, target)?.loading;
};

export const cancelDeviceStateSelector = requestState('cancelDeviceState');
export const cancelDeviceLoadingSelector = isLoading('cancelDeviceState');
export const createGuidedSessionStateSelector = requestState('createGuidedSessionState');
export const createGuidedSessionLoadingSelector = isLoading('createGuidedSessionState');
export const deleteGuidedSessionStateSelector = requestState('deleteGuidedSessionState');
export const deleteGuidedSessionLoadingSelector = isLoading('deleteGuidedSessionState');
export const markAsCompleteStateSelector = requestState('markAsCompleteState');
export const markAsCompleteLoadingSelector = isLoading('markAsCompleteState');
export const linkDeviceLoadingSelector = isLoading('linkDeviceState');
export const startDeviceLoadingSelector = isLoading('startDeviceState');
export const handleStepActionsLoadingSelector = isLoading('handleStepActionsState');
export const pauseDeviceLoadingSelector = isLoading('pauseDeviceState');
export const resumeDeviceLoadingSelector = isLoading('resumeDeviceState');

export const guidedIdSelector = ({ GuidedCooking }: RootState, { recipeId, guidedId }: ForRecipe): string =>
  guidedId || (GuidedCooking.activeRecipes[recipeId ?? '']?.guidedId ?? '');

/** The step after the last one that is done, from 0; it stays on the last step. */
export function progressIndexSelector(state: RootState, props: ForRecipe): number {
  const { progress = [] } = state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)] ?? {};
  return Math.max(0, Math.min(progress.lastIndexOf(true) + 1, progress.length - 1));
}

const connectedDeviceSelector = (state: RootState, props: ForRecipe) =>
  Object.values(
    state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)]?.connectedDevices ?? {},
  )[0];

export const isLinkedToGuidedCookingSelector = (state: RootState, props: ForRecipe): boolean =>
  !!connectedDeviceSelector(state, props)?.isLinkedToGuidedCooking;

/** The appliance that a guided recipe cooks with; the empty text when there is none, or none any more. */
export const currentDeviceIdSelector = (state: RootState, props: ForRecipe): string =>
  state.Device.uniqueDevices[connectedDeviceSelector(state, props)?.deviceId ?? '']?.device_id ?? '';

/** The recipe that an appliance works for. */
export const recipeIdFromDeviceIdSelector = (state: RootState, { deviceId }: { deviceId: string }) =>
  Object.values(state.GuidedCooking.guidedSessions).find(({ connectedDevices = {} }) =>
    Object.values(connectedDevices).some((connected) => !!deviceId && connected.deviceId === deviceId),
  )?.recipeId;

export const foregroundRecipeIdSelector = (state: RootState) => state.GuidedCooking.foregroundRecipeId;

/** The recipe as it is being cooked, else as its page shows it. */
export const recipeSelector = (state: RootState, props: ForRecipe): Recipe | undefined =>
  state.GuidedCooking.guidedSessions[guidedIdSelector(state, props)]?.recipe ??
  state.Overview.recipesById[props.recipeId ?? ''];

export const recipeNameSelector = (state: RootState, props: ForRecipe) => recipeSelector(state, props)?.name;
export const recipeStepsSelector = (state: RootState, props: ForRecipe) =>
  recipeSelector(state, props)?.steps;
export const recipeIngredientsSelector = (state: RootState, props: ForRecipe) =>
  recipeSelector(state, props)?.ingredients;
export const recipeSectionsSelector = (state: RootState, props: ForRecipe) =>
  recipeSelector(state, props)?.sections;

export const recipeStepSelector = (state: RootState, { index, ...props }: ForRecipe & { index: number }) =>
  recipeStepsSelector(state, props)?.[index];

/** The steps that need ingredients, each with its own. */
export const ingredientsStepsSelector = createSelector(
  [recipeStepsSelector, recipeIngredientsSelector],
  (steps, ingredients) => steps && ingredients && createIngredientStepList({ steps, ingredients }),
);
