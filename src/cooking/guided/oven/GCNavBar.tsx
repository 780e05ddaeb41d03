import { useRecipeQuestion } from '@/cooking/setup/useEndQuestion';
import { useSliceActions } from '@/state/access/hooks';
import { RecipeBar } from '../shared/RecipeBar';
import { useForegroundStep } from '../shared/useForegroundStep';

export function GCNavBar() {
  const { deleteGuidedSession } = useSliceActions('GuidedCooking');
  const { recipeId } = useForegroundStep();
  const ask = useRecipeQuestion(recipeId);
  return <RecipeBar onEnd={() => ask('endRecipe', () => deleteGuidedSession({ recipeId }))} />;
}
