import { useEffect, useEffectEvent } from 'react';
import { closeScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { OnboardingRouteParams } from '../params';
import { findOpenOnboarding, getApplianceId } from './openOnboardingStep';

/**
 * Ends a set-up whose steps are closed by a notification, a link or the back button. Its appliance must be released,
 * because it can't be found while it is connected.
 */
export function useEndSetupOnClose(ownKey: string, latest?: OnboardingRouteParams): void {
  const { onboardingFailed } = useSliceActions('Bluetooth');
  /**
   * Ends an earlier set-up whose steps are still open below the current ones. This happens if a notification opens
   * another page above the earlier steps, and then a link opens new steps.
   */
  const endEarlier = useEffectEvent(() => {
    const earlier = findOpenOnboarding(ownKey);
    if (!earlier) return;
    onboardingFailed({ deviceId: earlier.applianceId });
    closeScreen(SCREENS.ONBOARDING_MODAL, earlier.key);
  });
  useEffect(() => endEarlier(), []);

  const close = useEffectEvent(() => {
    const id = getApplianceId(latest);
    const { route, deviceId: pairedId, data: isDone } = getStore().getState().Device.connectState;
    // Whether a set-up is running. `route` is empty if the steps were opened after signing up, so also check whether an
    // appliance was paired.
    const isSetupRunning = Boolean(route || (id && id === pairedId && !isDone));
    // Don't end the set-up if new steps have replaced these.
    if (isSetupRunning && !findOpenOnboarding()) onboardingFailed({ deviceId: id });
  });
  useEffect(() => () => close(), []);
}
