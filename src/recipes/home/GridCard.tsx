import { SCREENS } from '@/navigation/screens';
import { type ListedRecipe, RecipeCardUtil } from '../lists/RecipeCardUtil';

interface Props<Recipe extends ListedRecipe> {
  recipe: Recipe;
  /** The title of the list. */
  section: string;
  onMorePress: (recipe: Recipe) => void;
}

/** A recipe in the list of a whole section. */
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
