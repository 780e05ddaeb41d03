import { createAction } from '@reduxjs/toolkit';

/** Only `toggleIsStoriesMuted` changes the state. The content of the home screen is loaded through GraphQL. */
export const homeActionCreators = {
  toggleIsStoriesMuted: createAction('HOME_TOGGLE_IS_STORIES_MUTED'),
  fetchScreenData: createAction('HOME_FETCH_SCREEN_DATA'),
  getHomeData: createAction('HOME_GET_HOME_DATA'),
  getHomeDataSuccess: createAction<unknown>('HOME_GET_HOME_DATA_SUCCESS'),
  getHomeDataFailed: createAction<unknown>('HOME_GET_HOME_DATA_FAILED'),
  getGreetings: createAction('HOME_GET_GREETINGS'),
  getGreetingsSuccess: createAction<unknown>('HOME_GET_GREETINGS_SUCCESS'),
  getGreetingsFailed: createAction<unknown>('HOME_GET_GREETINGS_FAILED'),
  getKitchenInsights: createAction('HOME_GET_KITCHEN_INSIGHTS'),
  getKitchenInsightsSuccess: createAction<unknown>('HOME_GET_KITCHEN_INSIGHTS_SUCCESS'),
  getKitchenInsightsFailed: createAction<unknown>('HOME_GET_KITCHEN_INSIGHTS_FAILED'),
  getChefTips: createAction('HOME_GET_CHEF_TIPS'),
  getChefTipsSuccess: createAction<unknown>('HOME_GET_CHEF_TIPS_SUCCESS'),
  getChefTipsFailed: createAction<unknown>('HOME_GET_CHEF_TIPS_FAILED'),
  getTrending: createAction('HOME_GET_TRENDING'),
  getTrendingSuccess: createAction<unknown>('HOME_GET_TRENDING_SUCCESS'),
  getTrendingFailed: createAction<unknown>('HOME_GET_TRENDING_FAILED'),
};
