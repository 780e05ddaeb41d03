import { useEffect, useEffectEvent } from 'react';
import type { PromiseError } from '@/base/errors';
import { useAppSelector } from '@/state/access/hooks';
import { useApplianceRequestState } from '@/state/hooks/useApplianceRequestState';

type WifiRequest =
  | 'initializeWifiSetupState'
  | 'registerDeviceAndSubscribeState'
  | 'registerAndConnectToWifiState'
  | 'connectToCloudState';

/** Returns the state of a Wi-Fi request to an appliance. Ignores requests that had ended before the screen opened. */
export const useWifiRequest = (name: WifiRequest, deviceId: string) =>
  useApplianceRequestState(
    useAppSelector(({ Bluetooth }) => Bluetooth[name]),
    deviceId,
  );

/** Calls `onOutcome` once for each result of a Wi-Fi request. */
export function useWifiRequestOutcome(
  request: ReturnType<typeof useWifiRequest>,
  onOutcome: (outcome: { error: PromiseError | null }) => void,
): void {
  const reportOutcome = useEffectEvent(onOutcome);
  useEffect(() => {
    if (request.data || request.error) reportOutcome({ error: request.error ?? null });
  }, [request]);
}
