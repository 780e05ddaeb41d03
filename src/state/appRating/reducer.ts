import { createReducer } from '@reduxjs/toolkit';
import { type AppRatingCoreTask, appRatingActionCreators as actions } from './actions';

export interface AppRatingSliceState {
  /** If true, the review prompt isn't shown. */
  shouldIgnoreRating: boolean;
  /** The last attempt to show the review prompt, and the number of attempts so far. Empty before the first one. */
  ratingAttempt: { timestamp?: number; appVersion?: string; attemptCount?: number };
  /** How often the user has done each core task. Only counted until the first attempt to show the review prompt. */
  coreTasksAccomplished: Record<AppRatingCoreTask, number>;
}

const initialState: AppRatingSliceState = {
  shouldIgnoreRating: false,
  ratingAttempt: {},
  coreTasksAccomplished: {
    cookingSessionStarted: 0,
    goodRecipeRating: 0,
    savedRecipe: 0,
    addedRecipeToCart: 0,
  },
};

export const appRatingReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setShouldIgnoreRating, (state, { payload }) => {
      state.shouldIgnoreRating = payload;
    })
    .addCase(actions.setRatingAttempt, (state, { payload }) => {
      state.ratingAttempt = { ...payload, attemptCount: (state.ratingAttempt.attemptCount ?? 0) + 1 };
    })
    .addCase(actions.setCoreTaskAccomplished, (state, { payload: task }) => {
      if (state.ratingAttempt.attemptCount) return;
      state.coreTasksAccomplished[task] = (state.coreTasksAccomplished[task] ?? 0) + 1;
    })
    .addCase(actions.clearInfoForTesting, () => initialState);
});
