import { useAppSelector } from '@/state/access/hooks';
import { StatusEnum } from '@/state/device/connectivity';
import { isHubReachableSelector } from '@/state/device/reachability';
import {
  isBtConnectedSelector,
  isWifiConnectedSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import { useConnectivity } from '@/state/device/useConnectivity';

/** Connection problems of a hub and its chosen probes. */
export const DisconnectedStatus = {
  BluetoothOnly: 'bluetoothOnly',
  HubDisconnected: 'hubDisconnected',
  AllProbesDisconnected: 'allProbesDisconnected',
  SomeProbesDisconnected: 'someProbesDisconnected',
} as const;
export type DisconnectedStatus = (typeof DisconnectedStatus)[keyof typeof DisconnectedStatus];

interface Setup {
  deviceId: string;
  probeAddresses: readonly string[];
}

export function useMultiCookDisconnected({ deviceId, probeAddresses }: Setup) {
  const modelNumber = useAppSelector((state) => modelNumberSelector(state, { deviceId }));
  const hasWifi = useAppSelector((state) => !!isWifiConnectedSelector(state, { deviceId }));
  const hasBluetooth = useAppSelector((state) => !!isBtConnectedSelector(state, { deviceId }));
  // Whether the phone can reach the hub. A phone that is offline can't reach a hub that is only on Wi-Fi.
  const isReachable = useAppSelector((state) => isHubReachableSelector(state, { deviceId }));
  const disconnectedProbeAddresses = useConnectivity(modelNumber, ({ getProbeStatus }) =>
    probeAddresses.filter((address) => getProbeStatus(deviceId, address) === StatusEnum.Disconnected),
  );

  function getStatus(): DisconnectedStatus | undefined {
    if (!isReachable) return DisconnectedStatus.HubDisconnected;
    if (!hasWifi && hasBluetooth) return DisconnectedStatus.BluetoothOnly;
    if (disconnectedProbeAddresses.length === 0) return undefined;
    return disconnectedProbeAddresses.length === probeAddresses.length
      ? DisconnectedStatus.AllProbesDisconnected
      : DisconnectedStatus.SomeProbesDisconnected;
  }
  return {
    disconnectedStatus: getStatus(),
    disconnectedProbeAddresses,
    connectedProbeAddresses: probeAddresses.filter(
      (address) => !disconnectedProbeAddresses.includes(address),
    ),
  };
}
