import { useEffect, useEffectEvent } from 'react';
import { closeScreen } from '@/navigation/navigationService';
import { SCREENS } from '@/navigation/screens';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import type { OnboardingRouteParams } from '../params';
import { findOpenSteps, getApplianceId } from './openStep';

/**
 * A notification, a link or the way back takes the steps away without a word. The appliance of the latest step is given back all
 * the same: while it is connected, nobody finds it.
 */
export function useClosing(ownKey: string, latest?: OnboardingRouteParams): void {
  const { onboardingFailed } = useSliceActions('Bluetooth');
  /** A link opens its steps above those that a notification has led away from. */
  const endEarlier = useEffectEvent(() => {
    const earlier = findOpenSteps(ownKey);
    if (!earlier) return;
    onboardingFailed({ deviceId: earlier.applianceId });
    closeScreen(SCREENS.ONBOARDING_MODAL, earlier.key);
  });
  useEffect(() => endEarlier(), []);

  const close = useEffectEvent(() => {
    const id = getApplianceId(latest);
    const { route, deviceId: pairedId, data: isDone } = getStore().getState().Device.connectState;
    // After a sign-up nobody has asked for the steps.
    const isUnderWay = Boolean(route || (id && id === pairedId && !isDone));
    // Steps that begin anew open in the place of these.
    if (isUnderWay && !findOpenSteps()) onboardingFailed({ deviceId: id });
  });
  useEffect(() => () => close(), []);
}
