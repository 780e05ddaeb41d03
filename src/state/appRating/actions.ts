import { createAction } from '@reduxjs/toolkit';

/** Actions that suggest a satisfied user. They are counted to decide when to show the review prompt. */
export const AppRatingCoreTaskEnum = {
  CookingSessionStarted: 'cookingSessionStarted',
  GoodRecipeRating: 'goodRecipeRating',
  SavedRecipe: 'savedRecipe',
  AddedRecipeToCart: 'addedRecipeToCart',
} as const;
export type AppRatingCoreTask = (typeof AppRatingCoreTaskEnum)[keyof typeof AppRatingCoreTaskEnum];

export const appRatingActionCreators = {
  setShouldIgnoreRating: createAction<boolean>('APP_RATING_SET_SHOULD_IGNORE_RATING'),
  setRatingAttempt: createAction<{ timestamp: number; appVersion?: string }>('APP_RATING_SET_RATING_ATTEMPT'),
  setCoreTaskAccomplished: createAction<AppRatingCoreTask>('APP_RATING_SET_CORE_TASK_ACCOMPLISHED'),
  clearInfoForTesting: createAction('APP_RATING_CLEAR_INFO_FOR_TESTING'),
};
