import { useCallback } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import { getScreenContextForRecipesHomeBasedOnDeviceUsed } from '@/platform/analytics/screenContext';
import { getStore } from '@/state/access/store';
import { recipeByIdSelector } from '@/state/guidedCooking/selectors';
import { overviewActionCreators } from '@/state/overview/actions';
import { screenLocationSelector } from '@/state/screen/selectors';

interface OverviewOptions {
  /** Whether to replace the current screen with the recipe. */
  replace?: boolean;
  fade?: boolean;
}

interface RecipeClick {
  recipeId: string;
  recipeName?: string;
  /** The model number of the appliance that the recipe is for. */
  recipeDeviceUsed?: string;
  screenName: string;
  screenContext?: string;
  /** Where the user is in the app. Defaults to the current location in the state. */
  screenLocation?: string;
  sectionName?: string;
  sectionContent?: string;
  componentIndex?: number;
  componentName?: string;
  extraAttributes?: Readonly<Record<string, unknown>>;
  recommendationId?: string;
}

/** Returns a function that opens a recipe and logs where the user opened it. */
export function useNavigateToOverview({ replace = false, fade }: OverviewOptions = {}) {
  const navigation = useAppNavigation();
  return useCallback(
    (click: RecipeClick) => {
      const { recipeId, recipeName, recipeDeviceUsed, screenName } = click;
      const screenLocation = click.screenLocation ?? screenLocationSelector(getStore().getState());

      const analytics = {
        screen_content: recipeName,
        screen_content_id: recipeId,
        model_number: recipeDeviceUsed,
      };
      // Request the recipe now, so that it loads while the page is rendered.
      const { dispatch, getState } = getStore();
      if (!recipeByIdSelector(getState(), { recipeId })) {
        dispatch(overviewActionCreators.getOverviewRecipe(recipeId));
      }
      const open = replace ? navigation.replace : navigation.navigate;
      open(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics, fade });

      logEvent(
        'recipe_click',
        { recipe_id: recipeId, recipe_name: recipeName, screen_location: screenLocation },
        'firebase-only',
      );
      logClick(screenName, clickParameters(click), 'aws-pinpoint-only');
    },
    [navigation, replace, fade],
  );
}

const clickParameters = (click: RecipeClick) => ({
  screen_context: click.screenContext || ownContext(click),
  section_name: click.sectionName,
  section_content: click.sectionContent,
  component_index: click.componentIndex,
  component_name: click.componentName,
  component_content: click.recipeName,
  component_content_id: click.recipeId,
  feature_code: 'recipes',
  model_number: click.recipeDeviceUsed,
  extra_attributes: click.extraAttributes,
  recommendation_id: click.recommendationId,
});

const ownContext = ({ screenName, recipeDeviceUsed }: RecipeClick) =>
  screenName === SCREENS.RECIPES_HOME
    ? getScreenContextForRecipesHomeBasedOnDeviceUsed(recipeDeviceUsed)
    : undefined;
