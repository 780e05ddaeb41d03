import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import { screenActionCreators as actions } from './actions';
import { lastLocationSelector, screenLocationSelector } from './selectors';

test('the previous screen is remembered, also if the same route is set again', () => {
  const { dispatch, getState } = startTestStore();
  const locations = () => [lastLocationSelector(getState()), screenLocationSelector(getState())];
  expect(locations()).toEqual(['', '']);

  dispatch(actions.setScreenLocation('HomeMain'));
  dispatch({ type: 'SCREEN_SET_SCREEN_LOCATION', payload: 'CookControlMain' });
  expect(locations()).toEqual(['HomeMain', 'CookControlMain']);

  dispatch(actions.setScreenLocation('CookControlMain'));
  expect(locations()).toEqual(['CookControlMain', 'CookControlMain']);
});
