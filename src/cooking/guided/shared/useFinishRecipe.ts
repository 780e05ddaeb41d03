import { useSliceActions } from '@/state/access/hooks';
import { useAppRating } from '@/state/hooks/useAppRating';

/** Ends a recipe that is done: its page closes, and its appliance stops if it still cooks for it. */
export function useFinishRecipe(recipeId: string): () => void {
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { handleAppRating } = useAppRating();
  return () => {
    deleteGuidedSession({ recipeId });
    handleAppRating({ ignoreCookingSession: true });
  };
}
