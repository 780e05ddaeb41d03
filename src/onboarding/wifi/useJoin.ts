import { useIsFocused } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { SCREENS } from '@/navigation/screens';
import { hideKeyboard } from '@/platform/keyboard/hideKeyboard';
import { useSliceActions } from '@/state/access/hooks';
import type { NetworkLogin } from '@/state/bluetooth/types';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import type { OnboardingRouteParams } from '../params';
import { openStep } from '../steps/openStep';
import { useWifiRequest } from './useOutcome';

const notAsked = { loading: false, data: null, error: null };

/**
 * Brings an appliance into a network. `wifi` is what became of it as far as the network, `cloud` as far as the cloud;
 * a join that was begun elsewhere counts for neither.
 */
export function useJoin({ deviceId = '', isChangeNetwork }: OnboardingRouteParams) {
  const [isAsked, setAsked] = useState(false);
  const { connectToCloud } = useSliceActions('Bluetooth');
  const translateError = useErrorTranslation();
  const wifi = useWifiRequest('registerAndConnectToWifiState', deviceId);
  const cloud = useWifiRequest('connectToCloudState', deviceId);

  const tell = ({ loading, data, error }: typeof wifi) => ({
    isLoading: loading,
    isDone: data === true,
    error: translateError(error),
  });

  function join(network: NetworkLogin) {
    if (isAsked && wifi.loading) return;
    hideKeyboard();
    setAsked(true);
    connectToCloud({ deviceId, network, isChangeNetwork });
  }

  return { join, wifi: tell(isAsked ? wifi : notAsked), cloud: tell(isAsked ? cloud : notAsked) };
}

/** Leads to the step that waits for the cloud, once after each join. A screen that is covered waits until it shows. */
export function useCloudStep(params: OnboardingRouteParams, isJoined: boolean): void {
  const isFocused = useIsFocused();
  const hasLed = useRef(false);
  const lead = useEffectEvent(() => {
    const { deviceId, deviceCategory, isReconnect, isChangeNetwork, analytics } = params;
    openStep(SCREENS.CLOUD_CONNECTION, { isReconnect, isChangeNetwork, deviceId, deviceCategory, analytics });
  });
  useEffect(() => {
    if (!isJoined) hasLed.current = false;
    if (!isJoined || !isFocused || hasLed.current) return;
    hasLed.current = true;
    lead();
  }, [isJoined, isFocused]);
}
