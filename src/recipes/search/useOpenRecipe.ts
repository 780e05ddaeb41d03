/*
 * Opens a recipe from the search screen and reports the press in two analytics events.
 */
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import type { RecipeSummary } from '@/state/recipe/types';

interface Place {
  index: number;
  section_name: 'search_results' | 'popular_recipes';
  /** Title of the section. */
  section_content: string;
}

export function useOpenRecipe() {
  const navigation = useAppNavigation();
  // `index` is split off because it is logged as `component_index`, while the other fields of the
  // place are logged under their own names.
  return (recipe: RecipeSummary, { index, ...section }: Place) => {
    const { recipe_id: recipeId, name = '', device_used: model_number } = recipe;
    const analytics = { screen_content: name, screen_content_id: recipeId, model_number };
    navigation.navigate(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics });
    // Popular recipes are logged under the results screen as well; `section_name` tells the two
    // apart.
    logClick(SCREENS.RECIPES_SEARCH_RESULT, {
      ...section,
      component_name: 'search_result_item',
      component_index: index,
      component_content: name,
      component_content_id: recipeId,
      model_number,
      feature_code: 'recipes_search',
    });
    // This second event has its own field names and goes to a narrower target than the click
    // above.
    const click = { recipe_id: recipeId, recipe_name: name, screen_location: 'search' };
    logEvent('recipe_click', click, 'firebase-only');
  };
}
