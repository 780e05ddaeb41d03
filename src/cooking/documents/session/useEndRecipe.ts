import { useRecipeQuestion } from '@/cooking/setup/useEndQuestion';
import { goBack } from '@/navigation/navigationService';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { selectConnectedDevice, selectSession } from '@/state/guidedCookingV2/selectors';
import { heatingKindSelector } from '../status/recipeCook';

/** Ends the recipe and leaves its page, once somebody has said so. */
export function useEndRecipe(): () => void {
  const sessionId = useAppSelector((state) => selectSession(state)?.id);
  const kind = useAppSelector(heatingKindSelector);
  const deviceId = useAppSelector((state) => selectConnectedDevice(state)?.deviceId);
  const ask = useRecipeQuestion(sessionId, { kind, deviceId });
  const { endRecipe } = useSliceActions('GuidedCookingV2');
  return () =>
    ask('endRecipe', () => {
      if (sessionId) endRecipe({ sessionId });
      goBack();
    });
}
