import { createReducer } from '@reduxjs/toolkit';
import { addRequestCases, type PromiseState } from '@/state/access/promiseState';
import { guidedCookingActions as actions } from './actions';

interface ActiveRecipe {
  recipeId: string;
  guidedId: string;
}

interface GuidedSession {
  /** For each step of the recipe whether it is done. */
  progress?: boolean[];
}

export interface GuidedCookingState {
  /** By recipe id; a recipe is guided once at a time. */
  activeRecipes: Record<string, ActiveRecipe>;
  /** By guided id. */
  guidedSessions: Record<string, GuidedSession>;
  cancelDeviceState?: PromiseState;
  deleteGuidedSessionState?: PromiseState;
}

const initialState: GuidedCookingState = { activeRecipes: {}, guidedSessions: {} };

export const guidedCookingReducer = createReducer(initialState, (builder) => {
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
