import { resetToCookControlMain } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useStableCallback } from '@/ui/shared/useStableCallback';

export interface StartedCook {
  deviceId: string;
  /** Address of the probe, if exactly one cook was started. */
  probeAddress?: string;
}

/**
 * Returns a function that closes the set-up and opens the started cook or, if there are several, the list of
 * appliances.
 */
export function useShowStartedCook() {
  const { popTo } = useAppNavigation();
  return useStableCallback(({ deviceId, probeAddress }: StartedCook) => {
    if (probeAddress) popTo(SCREENS.THERMOMETER_ACTIVE_COOK, { deviceId, probeAddress });
    else resetToCookControlMain(deviceId);
  });
}
