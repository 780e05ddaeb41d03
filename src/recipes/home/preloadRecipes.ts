import { getStore } from '@/state/access/store';
import { recipesHomeActionCreators } from '@/state/recipesHome/actions';
import { currentDeviceCategoryIdSelector, recipesHomeDataSelector } from '@/state/recipesHome/selectors';

/**
 * Loads the sections of the Recipes tab before it is opened. Does nothing until an appliance has been chosen, which
 * happens when the tab first opens.
 */
export function preloadRecipes(): void {
  const { dispatch, getState } = getStore();
  const state = getState();
  if (!currentDeviceCategoryIdSelector(state)) return;
  if (state.RecipesHome.loading || recipesHomeDataSelector(state).length > 0) return;
  dispatch(recipesHomeActionCreators.getData(false));
}
