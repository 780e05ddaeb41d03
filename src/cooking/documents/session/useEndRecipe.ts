/*
 * Ends the recipe's session and goes back, once the user has agreed to a question that is given
 * the heating appliance's kind.
 */
import { useRecipeConfirmation } from '@/cooking/setup/useEndConfirmation';
import { goBack } from '@/navigation/navigationService';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectConnectedDevice, selectSession } from '@/state/guidedCookingV2/selectors';
import { heatingApplianceKindSelector } from '../status/recipeCook';

/** Returns a function that ends the recipe and leaves its page, after the user has confirmed it. */
export function useEndRecipe(): () => void {
  const sessionId = useAppSelector((state) => selectSession(state)?.id);
  // This is the appliance that is heating, which may differ from the linked one whose id is passed
  // below.
  const kind = useAppSelector(heatingApplianceKindSelector);
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId);
  const confirm = useRecipeConfirmation(sessionId, { kind, deviceId });
  const { endRecipe } = useSliceActions('GuidedCookingV2');
  return () =>
    confirm('endRecipe', () => {
      // Without a session there is nothing to end, but the page is still left.
      if (sessionId) endRecipe({ sessionId });
      goBack();
    });
}
