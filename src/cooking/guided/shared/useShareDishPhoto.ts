import { navigate } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { logEvent } from '@/platform/analytics';
import { useAppSelector } from '@/state/access/hooks';
import { recipeNameSelector } from '@/state/guidedCooking/selectors';

/** Returns a function that lets the user take and share a photo of the dish. */
export function useShareDishPhoto(recipeId: string): () => void {
  const name = useAppSelector((state) => recipeNameSelector(state, { recipeId })) ?? '';
  return () => {
    navigate(SCREENS.SNAP, { name });
    logEvent('gc.share_photo.started', { recipe_id: recipeId, recipe_name: name });
  };
}
