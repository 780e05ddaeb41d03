import { RecipePage } from './RecipePage';

interface Props {
  route: {
    params: {
      recipeId: string;
      /** Invites somebody who has left a cook to go on. */
      showSnackBar?: boolean;
      /** The screen comes in with a fade. */
      fade?: boolean;
      analytics?: Record<string, string | undefined>;
    };
  };
}

/** The page of a recipe. Another recipe on the same screen begins anew. */
export function RecipeOverview({ route: { params } }: Props) {
  const { recipeId, showSnackBar } = params;
  return <RecipePage key={recipeId} recipeId={recipeId} showSnackBar={showSnackBar} />;
}
