import { getStore } from '@/state/access/store';
import { recipesHomeActionCreators } from '@/state/recipesHome/actions';
import { currentDeviceCategoryIdSelector, recipesHomeDataSelector } from '@/state/recipesHome/selectors';

/**
 * Loads the sections of the Recipes tab before it is opened. A person who opens it for the first time chooses an appliance
 * there.
 */
export function preloadRecipes(): void {
  const { dispatch, getState } = getStore();
  const state = getState();
  if (!currentDeviceCategoryIdSelector(state)) return;
  if (state.RecipesHome.loading || recipesHomeDataSelector(state).length > 0) return;
  dispatch(recipesHomeActionCreators.getData(false));
}
