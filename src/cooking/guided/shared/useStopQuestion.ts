import { useConfirmation } from '@/cooking/documents/session/useConfirmation';
import { getApplianceKind } from '@/cooking/documents/status/linkedAppliance';
import { useAppSelector } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { modelNumberSelector } from '@/state/device/selectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector, progressIndexSelector } from '@/state/guidedCooking/selectors';
import type { RootState } from '@/state/slices';
import { endsTooSoonSelector } from '../engine/steps/endedCooks';

/** By the recipe's appliance. */
export const applianceKindSelector = (state: RootState, recipe: { recipeId: string }) =>
  getApplianceKind(modelNumberSelector(state, { deviceId: currentDeviceIdSelector(state, recipe) }));

/** Goes on with a recipe's step, and asks before that ends what its appliance still cooks. */
export function useStopQuestion(step: {
  recipeId: string;
  index: number;
  isMagicStackButtonPress?: boolean;
}) {
  const { recipeId, index } = step;
  const endsTooSoon = useAppSelector((state) => endsTooSoonSelector(state, step));
  const kind = useAppSelector((state) => applianceKindSelector(state, { recipeId }));
  const isHeard = useAppSelector((state) => isRecipeHeardSelector(state, { recipeId }));
  const confirm = useConfirmation(`${recipeId} ${index} ${endsTooSoon} ${isHeard}`, kind);
  return (goOn: (how: { isApplianceLeft?: boolean }) => void) => {
    if (!endsTooSoon) return goOn({});
    confirm(isHeard ? 'skipCooking' : 'skipUnheard', () => {
      // The question closes a moment after the recipe has gone on by itself.
      if (progressIndexSelector(getStore().getState(), { recipeId }) !== index) return;
      goOn(isHeard ? {} : { isApplianceLeft: true });
    });
  };
}
