import { expect, test } from 'vitest';
import { appRatingActionCreators as actions } from './actions';
import { appRatingReducer } from './reducer';

test('core tasks are counted until the first review attempt, and again after the reset', () => {
  const saved = actions.setCoreTaskAccomplished('savedRecipe');
  let state = [saved, saved, saved].reduce(appRatingReducer, undefined);
  expect(state?.coreTasksAccomplished).toMatchObject({ savedRecipe: 3, goodRecipeRating: 0 });

  state = appRatingReducer(state, actions.setRatingAttempt({ timestamp: 1, appVersion: '1.0' }));
  state = appRatingReducer(state, actions.setRatingAttempt({ timestamp: 2, appVersion: '1.1' }));
  expect(state.ratingAttempt).toEqual({ timestamp: 2, appVersion: '1.1', attemptCount: 2 });
  expect(appRatingReducer(state, saved)).toBe(state);

  state = appRatingReducer(appRatingReducer(state, actions.clearInfoForTesting()), saved);
  expect(state.coreTasksAccomplished.savedRecipe).toBe(1);
});

test('the action types don’t change', () => {
  expect(Object.values(actions).map(({ type }) => type)).toEqual([
    'APP_RATING_SET_SHOULD_IGNORE_RATING',
    'APP_RATING_SET_RATING_ATTEMPT',
    'APP_RATING_SET_CORE_TASK_ACCOMPLISHED',
    'APP_RATING_CLEAR_INFO_FOR_TESTING',
  ]);
});
