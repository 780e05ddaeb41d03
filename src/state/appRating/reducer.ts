import { createReducer } from '@reduxjs/toolkit';
import { type AppRatingCoreTask, appRatingActionCreators as actions } from './actions';

export interface AppRatingSliceState {
  /** While true the review prompt stays away. */
  shouldIgnoreRating: boolean;
  /** The last time the prompt was tried, and how often in all; empty before the first. */
  ratingAttempt: { timestamp?: number; appVersion?: string; attemptCount?: number };
  /** Up to the first attempt. */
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
