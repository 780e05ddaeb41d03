import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { useSliceActions } from '@/state/access/hooks';
import type { NetworkLogin } from '@/state/bluetooth/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { openOnboardingStep } from '../steps/openOnboardingStep';
import { useWifiRequest } from './useWifiRequestOutcome';

const notRequested = { loading: false, data: null, error: null };

/**
 * Returns a function that connects an appliance to a network. `wifi` shows whether the appliance has joined the
 * network, and `cloud` whether it has reached the cloud. Both ignore attempts that were started on other screens.
 */
export function useJoinNetwork({ deviceId = '', isChangeNetwork }: OnboardingRouteParams) {
  const [isRequested, setRequested] = useState(false);
  const { connectToCloud } = useSliceActions('Bluetooth');
  const translateError = useErrorTranslation();
  const wifi = useWifiRequest('registerAndConnectToWifiState', deviceId);
  const cloud = useWifiRequest('connectToCloudState', deviceId);

  const getProgress = ({ loading, data, error }: typeof wifi) => ({
    isLoading: loading,
    isDone: data === true,
    error: translateError(error),
  });

  function join(network: NetworkLogin) {
    if (isRequested && wifi.loading) return;
    hideKeyboard();
    setRequested(true);
    connectToCloud({ deviceId, network, isChangeNetwork });
  }

  return {
    join,
    wifi: getProgress(isRequested ? wifi : notRequested),
    cloud: getProgress(isRequested ? cloud : notRequested),
  };
}

/**
 * Opens the step that waits for the cloud, once after each join. If another screen is on top, the step opens only when
 * this screen has the focus again.
 */
export function useOpenCloudStep(params: OnboardingRouteParams, isJoined: boolean): void {
  const isFocused = useIsFocused();
  const hasNavigated = useRef(false);
  const openCloudStep = useEffectEvent(() => {
    const { deviceId, deviceCategory, isReconnect, isChangeNetwork, analytics } = params;
    openOnboardingStep(SCREENS.CLOUD_CONNECTION, {
      isReconnect,
      isChangeNetwork,
      deviceId,
      deviceCategory,
      analytics,
    });
  });
  useEffect(() => {
    if (!isJoined) hasNavigated.current = false;
    if (!isJoined || !isFocused || hasNavigated.current) return;
    hasNavigated.current = true;
    openCloudStep();
  }, [isJoined, isFocused]);
}
