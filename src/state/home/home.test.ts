import { expect, test } from 'vitest';
import { homeActionCreators as actions } from './actions';
import { homeReducer } from './reducer';

test('the action types don’t change', () => {
  expect(Object.fromEntries(Object.entries(actions).map(([name, { type }]) => [name, type]))).toEqual({
    toggleIsStoriesMuted: 'HOME_TOGGLE_IS_STORIES_MUTED',
    fetchScreenData: 'HOME_FETCH_SCREEN_DATA',
    getHomeData: 'HOME_GET_HOME_DATA',
    getHomeDataSuccess: 'HOME_GET_HOME_DATA_SUCCESS',
    getHomeDataFailed: 'HOME_GET_HOME_DATA_FAILED',
    getGreetings: 'HOME_GET_GREETINGS',
    getGreetingsSuccess: 'HOME_GET_GREETINGS_SUCCESS',
    getGreetingsFailed: 'HOME_GET_GREETINGS_FAILED',
    getKitchenInsights: 'HOME_GET_KITCHEN_INSIGHTS',
    getKitchenInsightsSuccess: 'HOME_GET_KITCHEN_INSIGHTS_SUCCESS',
    getKitchenInsightsFailed: 'HOME_GET_KITCHEN_INSIGHTS_FAILED',
    getChefTips: 'HOME_GET_CHEF_TIPS',
    getChefTipsSuccess: 'HOME_GET_CHEF_TIPS_SUCCESS',
    getChefTipsFailed: 'HOME_GET_CHEF_TIPS_FAILED',
    getTrending: 'HOME_GET_TRENDING',
    getTrendingSuccess: 'HOME_GET_TRENDING_SUCCESS',
    getTrendingFailed: 'HOME_GET_TRENDING_FAILED',
  });
});

test('stories can be muted and unmuted', () => {
  const muted = homeReducer(undefined, actions.toggleIsStoriesMuted());
  expect(muted.isStoriesMuted).toBe(true);
  expect(homeReducer(muted, actions.toggleIsStoriesMuted()).isStoriesMuted).toBe(false);
});
