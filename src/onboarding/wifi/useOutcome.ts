import { useEffect, useEffectEvent } from 'react';
import type { PromiseError } from '@/base/errors';
import { useAppSelector } from '@/state/access/hooks';
import { useApplianceRequest } from '@/state/hooks/useApplianceRequest';

type WifiRequest =
  | 'initializeWifiSetupState'
  | 'registerDeviceAndSubscribeState'
  | 'registerAndConnectToWifiState'
  | 'connectToCloudState';

/** What became of an appliance's request since the screen opened. */
export const useWifiRequest = (name: WifiRequest, deviceId: string) =>
  useApplianceRequest(
    useAppSelector(({ Bluetooth }) => Bluetooth[name]),
    deviceId,
  );

/** Tells each end of such a request once, when it comes. */
export function useOutcome(
  request: ReturnType<typeof useWifiRequest>,
  react: (outcome: { error: PromiseError | null }) => void,
): void {
  const tell = useEffectEvent(react);
  useEffect(() => {
    if (request.data || request.error) tell({ error: request.error ?? null });
  }, [request]);
}
