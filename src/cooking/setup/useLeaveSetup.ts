import { useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useGoOn } from '@/navigation/useGoOn';
import { shouldShowHubProximityNotification } from './hubProximity';
import { type Started, useShowStartedCook } from './useShowStartedCook';

/** Leaves the set-up of a thermometer's cook that has started, by way of where the hub belongs. */
export function useLeaveSetup(): (started: Started) => void {
  const { replace } = useAppNavigation();
  const showStartedCook = useShowStartedCook();
  const [started, leave] = useState<Started>();
  useGoOn(!!started, () => {
    if (!started) return;
    if (!shouldShowHubProximityNotification()) return showStartedCook(started);
    // In the set-up's place, to which a browser's back button would else lead from the cook.
    replace(SCREENS.HUB_PROXIMITY_NOTIFICATION, { ...started });
  });
  return leave;
}
