/*
 * Lists the trending recipes under a heading, each as an item that opens the overview of its
 * recipe. The items take their texts from the given recipes, with missing ones turned into empty
 * texts, and a press passes on the recipe together with the place in the app where it was opened.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { getDeviceName } from '@/base/catalogue/appliances';
import { secondsToTimeText } from '@/base/time/durations';
import type { HomeRecipe } from '@/cloud/graphql/documents/homeFeedTypes';
import { SCREENS } from '@/navigation/screens';
import { RecipeListItem } from '@/recipes/lists/RecipeListItem';
import { useNavigateToOverview } from '@/state/hooks/useNavigateToOverview';
import { Header } from '@/ui/shared/screen/Header';

/**
 * Both the heading and the `sectionContent` of a press, so a new wording also changes what
 * `navigateToOverview` is told.
 */
const TITLE = 'Now Trending';

interface Props {
  /**
   * Null entries are skipped. A null list draws nothing at all, while an empty one still draws the
   * heading.
   */
  trending?: readonly (HomeRecipe | null)[] | null;
}

/** Recipes that many users are cooking at the moment. */
export const FeedTrending = memo(function FeedTrending({ trending }: Props) {
  const navigateToOverview = useNavigateToOverview();
  if (!trending) return null;
  // The name and the device can be null in the data and are passed on as undefined then.
  const open = ({ recipe_id, name, device_used }: HomeRecipe) =>
    navigateToOverview({
      screenName: SCREENS.HOME_MAIN,
      sectionName: 'trending',
      sectionContent: TITLE,
      componentName: 'trending_recipe_list_item',
      recipeId: recipe_id,
      recipeName: name ?? undefined,
      screenLocation: 'home',
      recipeDeviceUsed: device_used ?? undefined,
    });
  return (
    <View>
      <Header title={TITLE} type="primary" backColor="bgMain" shadowPadding={24} />
      {trending.map(
        (recipe) =>
          recipe && (
            <RecipeListItem
              key={recipe.recipe_id}
              device={getDeviceName(recipe.device_used ?? '') ?? ''}
              name={recipe.name ?? ''}
              source={recipe.coverPhotoSource}
              diets={(recipe.tags ?? []).map((tag) => tag ?? {})}
              time={secondsToTimeText(recipe.total_time)}
              difficulty={recipe.difficulty_level ?? ''}
              username={recipe.profiles?.[0]?.profile?.username}
              onPress={() => open(recipe)}
            />
          ),
      )}
    </View>
  );
});
