import { resetToCookControlMain } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useStable } from '@/ui/shared/useStable';

export interface Started {
  deviceId: string;
  /** Where exactly one cook was started. */
  probeAddress?: string;
}

/** Leaves a cook's set-up for the live cook, or for the list of appliances where there are several. */
export function useShowStartedCook() {
  const { popTo } = useAppNavigation();
  return useStable(({ deviceId, probeAddress }: Started) => {
    if (probeAddress) popTo(SCREENS.THERMOMETER_ACTIVE_COOK, { deviceId, probeAddress });
    else resetToCookControlMain(deviceId);
  });
}
