/*
 * Shows a section's recipes in a horizontal row below a header, as covers or as regular cards
 * depending on the section's component. The header's link leads either to the history screen or to
 * a list with the section's own filters and sorting.
 */
import { memo } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import type { RecipeSummary } from '@/state/recipe/types';
import type { RecipesHomeSection } from '@/state/recipesHome/types';
import { RecipeCardUtil } from '../lists/RecipeCardUtil';
import { RecipeCarousel } from '../lists/RecipeCarousel';
import { useHomeFilterTags } from '../search/filterTags';
import { SectionHeader } from './SectionHeader';
import { useOpenSection } from './sectionSearch';
import { getShuffledRecipes, RECIPES_HOME_SHADOW_PADDING } from './sections';

interface Props {
  componentType: RecipesHomeSection;
  onMorePress: (recipe: RecipeSummary) => void;
}

/** A row of recipes. It can have a link to the full list. */
export const RecipesHomeCarousel = memo(function RecipesHomeCarousel({ componentType, onMorePress }: Props) {
  // Separates sort_by from the other filters, because openSection takes the sorting as its own
  // argument and the rest is turned into tags.
  const {
    title = '',
    component,
    filters: { sort_by: sortBy, ...filters } = {},
    options = {},
  } = componentType;
  const { navigate } = useAppNavigation();
  const openSection = useOpenSection();
  const defaultTags = useHomeFilterTags({ customFilters: filters });
  const recipes = getShuffledRecipes(componentType);
  // Has to stay below the hooks, because React needs the same hooks in each render, also when
  // recipes arrive later. An empty section shows no header either.
  if (recipes.length === 0) return null;

  // A history section ignores the tags and the sorting, since it has its own screen.
  function seeAll() {
    if (options.is_history) navigate(SCREENS.SEE_RECENTLY_MADE);
    else openSection({ title, defaultTags, sortBy });
  }
  const isCarousel = component === 'carousel';
  return (
    <>
      <SectionHeader
        title={title}
        actionText={options.show_see_all ? 'See all' : undefined}
        onPressAction={seeAll}
      />
      <RecipeCarousel
        variant={isCarousel ? 'carousel' : 'scrolling'}
        data={recipes}
        getKey={({ recipe_id }) => recipe_id}
        shadowPadding={RECIPES_HOME_SHADOW_PADDING}
        renderItem={(recipe) => (
          <RecipeCardUtil
            recipe={recipe}
            variant={isCarousel ? 'cover' : 'regular'}
            size="medium"
            onMorePress={onMorePress}
            screenName={SCREENS.RECIPES_HOME}
            sectionName="carousel"
            sectionContent={title}
            shadowPadding={RECIPES_HOME_SHADOW_PADDING}
          />
        )}
      />
    </>
  );
});
