import { RecipePage } from './RecipePage';

interface Props {
  route: {
    params: {
      recipeId: string;
      /** Whether to show a hint that leads back to the steps, for a user who has left a cook. */
      showSnackBar?: boolean;
      /** Whether the screen opens with a fade. */
      fade?: boolean;
      analytics?: Record<string, string | undefined>;
    };
  };
}

/** The page of a recipe. Opening another recipe on the same screen starts a new page. */
export function RecipeOverview({ route: { params } }: Props) {
  const { recipeId, showSnackBar } = params;
  return <RecipePage key={recipeId} recipeId={recipeId} showSnackBar={showSnackBar} />;
}
