import { SCREENS } from '@/navigation/screens';
import { type ListedRecipe, RecipeCardUtil } from '../lists/RecipeCardUtil';

interface Props<Recipe extends ListedRecipe> {
  recipe: Recipe;
  /** Title of the section. */
  section: string;
  onMorePress: (recipe: Recipe) => void;
}

/** Card of a recipe in the full list of a section. */
export const GridCard = <Recipe extends ListedRecipe>({ section, ...card }: Props<Recipe>) => (
  <RecipeCardUtil
    {...card}
    variant="regular"
    size="small"
    screenName={SCREENS.RECIPES_HOME}
    sectionName="scrolling"
    sectionContent={section}
  />
);
