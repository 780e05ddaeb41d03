import { useSliceActions } from '@/state/access/hooks';
import { useAppRating } from '@/state/hooks/useAppRating';

/**
 * Returns a function that ends a finished recipe. Its page closes, and its appliance stops if it still cooks for the
 * recipe.
 */
export function useFinishRecipe(recipeId: string): () => void {
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { handleAppRating } = useAppRating();
  return () => {
    deleteGuidedSession({ recipeId });
    handleAppRating({ ignoreCookingSession: true });
  };
}
