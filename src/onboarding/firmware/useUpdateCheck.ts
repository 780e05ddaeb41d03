import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useState } from 'react';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { useBackHandler } from '@/navigation/useBackHandler';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { checkForUpdateSelector } from '@/state/device/selectors';
import { useApplianceRequestState } from '@/state/hooks/useApplianceRequestState';
import type { OnboardingRouteParams } from '../params';
import { getApplianceParams } from '../steps/getApplianceParams';
import { openOnboardingStep } from '../steps/openOnboardingStep';

/** Minimum time for which the step is shown, so that the user can read it even if the response arrives at once. */
const LEAST_MS = 3000;

/** Checks for newer firmware whenever the screen gets the focus. The result determines which step opens next. */
export function useUpdateCheck(params: OnboardingRouteParams, upToDate: ScreenName): void {
  const { deviceId = '' } = params;
  const { otaReset, checkForUpdate } = useSliceActions('Device');
  const isFocused = useIsFocused();
  const [isWaiting, setWaiting] = useState(true);
  const { loading, data, error } = useApplianceRequestState(useAppSelector(checkForUpdateSelector), deviceId);
  useBackHandler(true);

  useEffect(() => {
    if (!isFocused) return;
    otaReset({ deviceId });
    checkForUpdate({ deviceId });
    const timer = setTimeout(() => setWaiting(false), LEAST_MS);
    return () => {
      clearTimeout(timer);
      setWaiting(true);
    };
  }, [isFocused, otaReset, checkForUpdate, deviceId]);

  const openNextStep = useEffectEvent(() => {
    const { has_new_update } = (data ?? {}) as { has_new_update?: boolean };
    const isKnown = data && !error;
    const next = has_new_update ? SCREENS.READY_TO_UPDATE : upToDate;
    openOnboardingStep(isKnown ? next : SCREENS.NETWORK_REQUEST_FAILED, getApplianceParams(params));
  });
  const isReady = isFocused && !isWaiting && !loading;
  useEffect(() => {
    if (isReady) openNextStep();
  }, [isReady]);
}
