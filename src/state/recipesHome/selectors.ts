import type { RecipesHomeSliceState } from './types';

interface RecipesHomeState {
  RecipesHome: RecipesHomeSliceState;
}

export const queryParamsSelector = ({ RecipesHome }: RecipesHomeState) => RecipesHome.queryParams;
export const recipesHomeDataSelector = ({ RecipesHome }: RecipesHomeState) => RecipesHome.data;
export const getHistorySelector = ({ RecipesHome }: RecipesHomeState) => RecipesHome.recentlyMade;
export const getHistoryCursorSelector = (state: RecipesHomeState) => getHistorySelector(state).historyCursor;
export const getRecipesHistorySelector = (state: RecipesHomeState) => getHistorySelector(state).histories;
export const currentDeviceCategoryIdSelector = ({ RecipesHome }: RecipesHomeState) =>
  RecipesHome.currentDeviceCategoryId;
