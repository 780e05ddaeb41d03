/*
 * Shows a titled, horizontal row of recipe cards, or nothing at all when no recipe is left after
 * filtering. Pressing a card opens that recipe's page and logs the click; its "more" button puts
 * the recipe into the one drawer that all the cards share.
 */
import { memo, useState } from 'react';
import { ScrollView } from 'react-native';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { logClick, logEvent } from '@/platform/analytics';
import { ComponentNames } from '@/platform/analytics/componentNames';
import type { RecipeSummary } from '@/state/recipe/types';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { RecipeDrawer } from '../cards/RecipeDrawer';
import { SmallRecipeCard } from '../cards/SmallRecipeCard';
import { StyledHeader } from './layout';

interface Props {
  /**
   * Undefined counts as an empty list, so until recipes arrive the header is absent too.
   */
  data?: readonly RecipeSummary[];
  /** Whether the recipes are loading. The cards are hidden until then. */
  isLoading: boolean;
  title: string;
  /**
   * Used only for analytics, where it tells the rows apart.
   */
  sectionName: string;
  /**
   * The header has its info button only if this is given.
   */
  onInfoPress?: () => void;
}

/** A row of recipes that are related to the one on the page. */
export const RecipeList = memo(function RecipeList({
  data = [],
  isLoading,
  title,
  sectionName,
  onInfoPress,
}: Props) {
  const styles = useStyles();
  const navigation = useAppNavigation();
  const [isDrawerOpen, setDrawerOpen] = useState(false);
  // Closing the drawer leaves this as it is, so the drawer still has its recipe while it closes.
  const [chosen, setChosen] = useState<RecipeSummary>();
  // Leave out links to recipes that no longer exist.
  const recipes = data.filter(({ recipe_id }) => recipe_id);
  // Has to come after the hooks. Data often arrives after the first render, and an earlier return
  // would change the number of hooks between renders.
  if (recipes.length === 0) return null;

  function open({ recipe_id: recipeId, name = '', device_used = '' }: RecipeSummary) {
    const analytics = { screen_content: name, screen_content_id: recipeId, model_number: device_used };
    // The page that holds this row is itself a recipe page. Navigating to the same screen would
    // replace its parameters, whereas push adds a page, so going back returns to the previous
    // recipe.
    navigation.push(SCREENS.RECIPE_OVERVIEW, { recipeId, analytics });
    logClick(SCREENS.RECIPE_OVERVIEW, {
      component_name: ComponentNames.recipe_card.card,
      component_content: name,
      component_content_id: recipeId,
      section_name: sectionName,
      section_content: title,
      feature_code: 'guided_cooking',
      model_number: device_used,
    });
    // The location is the same for every row; only the click logged above names the section.
    const click = { recipe_id: recipeId, recipe_name: name, screen_location: 'more_like_this' };
    logEvent('recipe_click', click, 'firebase-only');
  }
  return (
    <>
      <StyledHeader title={title} hasInfo={Boolean(onInfoPress)} onInfoPress={onInfoPress} />
      <ScrollView horizontal={true} showsHorizontalScrollIndicator={false} contentContainerStyle={styles.row}>
        {!isLoading &&
          recipes.map((recipe) => (
            <SmallRecipeCard
              key={recipe.recipe_id}
              recipe={recipe}
              onPress={() => open(recipe)}
              onMorePress={() => {
                // React applies both updates in one render, so the drawer doesn't open with the
                // recipe chosen before.
                setChosen(recipe);
                setDrawerOpen(true);
              }}
            />
          ))}
      </ScrollView>
      <RecipeDrawer open={isDrawerOpen} onClosed={() => setDrawerOpen(false)} recipe={chosen} />
    </>
  );
});

const useStyles = makeStyles(({ deviceInfo, spacing }) => ({
  row: { gap: spacing.s, paddingHorizontal: deviceInfo.isSmallMobile ? spacing.m : spacing.sm },
}));
