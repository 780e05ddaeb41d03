import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useStable } from '@/ui/shared/useStable';
import { shouldShowHubProximityNotification } from './hubProximity';
import { type Started, useShowStartedCook } from './useShowStartedCook';

/** Leaves the set-up of a thermometer's cook that has started, by way of where the hub belongs. */
export function useLeaveSetup() {
  const { navigate, isFocused } = useAppNavigation();
  const showStartedCook = useShowStartedCook();
  return useStable((started: Started) => {
    // Who has gone elsewhere meanwhile stays there.
    if (!isFocused()) return;
    if (!shouldShowHubProximityNotification()) return showStartedCook(started);
    navigate(SCREENS.SETUP_COOK_MODAL, { screen: SCREENS.HUB_PROXIMITY_NOTIFICATION, params: started });
  });
}
