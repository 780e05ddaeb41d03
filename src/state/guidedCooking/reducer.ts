import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import type { Recipe } from '@/state/recipe/types';
import { guidedCookingActions as actions } from './actions';

interface ActiveRecipe {
  recipeId: string;
  guidedId: string;
}

interface GuidedConnectedDevice {
  deviceId: string;
  /** The appliance cooks for the recipe. */
  isLinkedToGuidedCooking?: boolean;
}

interface GuidedSession {
  recipeId?: string;
  /** As it was when the user began: a change of the recipe doesn't reach a cook that runs. */
  recipe?: Recipe;
  /** For each step of the recipe whether it is done. */
  progress?: boolean[];
  /** The id of each timed step's timer, by the step's index. */
  timers?: Record<number, string>;
  /** By device id; the first one counts. */
  connectedDevices?: Record<string, GuidedConnectedDevice>;
}

export interface GuidedCookingState {
  /** By recipe id; a recipe is guided once at a time. */
  activeRecipes: Record<string, ActiveRecipe>;
  /** By guided id. */
  guidedSessions: Record<string, GuidedSession>;
  /** The recipe whose appliance the guided page shows at work, by its guided id. */
  magicStackGuidedId: string;
  /** The recipe whose guided page is open; empty without one. */
  foregroundRecipeId: string;
  /** The address of the ingredient's video that plays over the guided page. */
  ingredientVideoSource?: string;
  cancelDeviceState?: PromiseState;
  deleteGuidedSessionState?: PromiseState;
}

const initialState: GuidedCookingState = {
  activeRecipes: {},
  guidedSessions: {},
  magicStackGuidedId: '',
  foregroundRecipeId: '',
};

export const guidedCookingReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setForegroundRecipeId, (state, { payload }) => {
      state.foregroundRecipeId = payload;
    })
    .addCase(actions.updateTopLevelValueByKey, (state, { payload: { key, value } }) => ({
      ...state,
      [key]: value,
    }));
  addRequestCases(builder, 'cancelDeviceState', {
    loading: actions.cancelDevice,
    success: actions.cancelDeviceSuccess,
    failed: actions.cancelDeviceFailed,
  });
  addRequestCases(builder, 'deleteGuidedSessionState', {
    loading: actions.deleteGuidedSession,
    success: actions.deleteGuidedSessionSuccess,
    failed: actions.deleteGuidedSessionFailed,
  });
});
