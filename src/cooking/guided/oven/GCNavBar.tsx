import { useRecipeConfirmation } from '@/cooking/setup/useEndConfirmation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { currentDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { RecipeBar } from '../shared/RecipeBar';
import { useForegroundStep } from '../shared/useForegroundStep';

export function GCNavBar() {
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { recipeId } = useForegroundStep();
  const deviceId = useAppSelector((state) => currentDeviceIdSelector(state, { recipeId }));
  const confirm = useRecipeConfirmation(recipeId, { deviceId });
  return <RecipeBar onEnd={() => confirm('endRecipe', () => deleteGuidedSession({ recipeId }))} />;
}
