import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';

/** Leaves the set-up for the oven's own screen, from which the way back leads to all appliances. */
export function useShowOvenCook(deviceId: string): () => void {
  const { navigate } = useAppNavigation();
  const params = { deviceId, analytics: { screen_content_id: deviceId } };
  return () =>
    void navigate(SCREENS.MAIN, {
      screen: SCREENS.COOK_CONTROL,
      params: { screen: SCREENS.OVEN_CONTROL, initial: false, params },
    });
}
