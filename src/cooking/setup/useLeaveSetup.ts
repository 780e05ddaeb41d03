import { useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useContinueWhenFocused } from '@/navigation/useContinueWhenFocused';
import { shouldShowHubProximityNotification } from './hubProximity';
import { type StartedCook, useShowStartedCook } from './useShowStartedCook';

/**
 * Returns a function that leaves the set-up of a thermometer's cook after the start. It first shows the page about
 * where to place the hub.
 */
export function useLeaveSetup(): (started: StartedCook) => void {
  const { replace } = useAppNavigation();
  const showStartedCook = useShowStartedCook();
  const [started, leave] = useState<StartedCook>();
  useContinueWhenFocused(!!started, () => {
    if (!started) return;
    if (!shouldShowHubProximityNotification()) return showStartedCook(started);
    // Replace the set-up. Otherwise a browser's back button would return there from the cook.
    replace(SCREENS.HUB_PROXIMITY_NOTIFICATION, { ...started });
  });
  return leave;
}
