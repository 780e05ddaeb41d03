import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useStable } from '@/ui/shared/useStable';
import { shouldShowHubProximityNotification } from './hubProximity';
import { type Started, useShowStartedCook } from './useShowStartedCook';

/** Leaves the set-up of a thermometer's cook that has started, by way of where the hub belongs. */
export function useLeaveSetup() {
  const { replace, isFocused } = useAppNavigation();
  const showStartedCook = useShowStartedCook();
  return useStable((started: Started) => {
    // A person who has gone elsewhere meanwhile stays there.
    if (!isFocused()) return;
    if (!shouldShowHubProximityNotification()) return showStartedCook(started);
    // In the set-up's place, to which a browser's back button would else lead from the cook.
    replace(SCREENS.HUB_PROXIMITY_NOTIFICATION, { ...started });
  });
}
