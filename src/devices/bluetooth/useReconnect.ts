import { useEffect, useEffectEvent, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, isWifiRequiredSelector } from '@/state/device/selectors';
import { useCloudReconnect } from '@/state/hooks/useCloudReconnect';
import type { RootState } from '@/state/slices';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { useStableCallback } from '@/ui/shared/useStableCallback';

/** Connections that an appliance must have before the attempt to reconnect it counts as successful. */
export const ReconnectSuccessConfig = {
  BLE_ONLY: 0,
  WIFI_ONLY: 1,
  BLE_AND_WIFI: 2,
  BLE_OR_WIFI: 3,
} as const;
export type ReconnectSuccessConfig = (typeof ReconnectSuccessConfig)[keyof typeof ReconnectSuccessConfig];

const { BLE_ONLY, WIFI_ONLY, BLE_AND_WIFI } = ReconnectSuccessConfig;

const HUB_LIMIT_MS = 10_000;
/** Time that the appliance still has to reconnect by itself after the phone has given up. */
const AFTER_FAILURE_MS = 3500;
const SCAN_LIMIT_MS = 20_000;
const WIFI_LIMIT_MS = 7000;

interface ReconnectTarget {
  deviceId: string;
  config: ReconnectSuccessConfig;
}

/**
 * Whether the appliance has the required connections. Unless only Bluetooth is required, the app must also be able to
 * reach the appliance.
 */
function isReconnectedSelector(state: RootState, { deviceId, config }: ReconnectTarget): boolean {
  const { is_bt_connected, is_wifi_connected } = deviceSelector(state, { deviceId }) ?? {};
  if (config === BLE_ONLY) return !!is_bt_connected;
  if (config === WIFI_ONLY && !is_wifi_connected) return false;
  if (config === BLE_AND_WIFI && !(is_bt_connected && is_wifi_connected)) return false;
  return isReachableSelector(state, { deviceId });
}

/**
 * Whether a hub is connected over Bluetooth, but not to Wi-Fi. The phone can't change that, so the attempt ends early,
 * and the user can choose a network without waiting.
 */
const isWithoutWifiSelector = (
  state: RootState,
  { deviceId }: Pick<ReconnectTarget, 'deviceId'>,
): boolean => {
  const { is_bt_connected, is_wifi_connected } = deviceSelector(state, { deviceId }) ?? {};
  return !!is_bt_connected && !is_wifi_connected;
};

interface Options {
  deviceId: string;
  reconnectSuccessConfig: ReconnectSuccessConfig;
  onReconnectFailCallback: () => void;
  onReconnectSuccessCallback?: () => void;
}

/** Tries once to reconnect an appliance, for a limited time. Shows nothing to the user: the view handles a failure. */
export function useReconnect({
  deviceId,
  reconnectSuccessConfig: config,
  onReconnectFailCallback,
  onReconnectSuccessCallback,
}: Options) {
  const { manualReconnect, scanForDeviceAndConnect } = useSliceActions('Bluetooth');
  const reconnectCloud = useCloudReconnect();
  const { permissionRequired } = useBluetoothRequirements();
  const isReconnected = useAppSelector((state) => isReconnectedSelector(state, { deviceId, config }));
  const needsWifi = useAppSelector((state) => !!isWifiRequiredSelector(state, { deviceId }));
  const isWithoutWifi = useAppSelector((state) => isWithoutWifiSelector(state, { deviceId }));
  const usesBluetooth = !needsWifi || config === BLE_ONLY;
  const error = useAppSelector(({ Bluetooth: requests }) =>
    needsWifi
      ? requests.scanForDeviceAndConnectState?.error
      : requests.reconnectAndSetupState?.error || requests.scanForDeviceState?.error,
  );

  /** The running attempt. `oldError` is the error of an earlier attempt, and doesn't mean that this one has failed. */
  const [attempt, setAttempt] = useState<{ oldError: unknown; lacksOnlyWifi: boolean }>();
  const [attemptedConfig, setAttemptedConfig] = useState(config);
  if (attemptedConfig !== config) {
    setAttemptedConfig(config);
    setAttempt(undefined);
  }
  const hasFailed = !!attempt && !!error && error !== attempt.oldError;

  const end = useEffectEvent((isSuccess: boolean) => {
    setAttempt(undefined);
    if (isSuccess) onReconnectSuccessCallback?.();
    else onReconnectFailCallback();
  });

  const isHopeless =
    usesBluetooth &&
    (permissionRequired || (needsWifi ? hasFailed : config === BLE_AND_WIFI && !!attempt?.lacksOnlyWifi));
  useEffect(() => {
    if (!attempt) return;
    if (isReconnected || isHopeless) end(isReconnected);
    else if (!needsWifi) manualReconnect({ deviceId });
    else if (usesBluetooth) scanForDeviceAndConnect({ deviceId });
  }, [
    attempt,
    isReconnected,
    isHopeless,
    needsWifi,
    usesBluetooth,
    deviceId,
    manualReconnect,
    scanForDeviceAndConnect,
  ]);

  let limitMs = usesBluetooth ? SCAN_LIMIT_MS : WIFI_LIMIT_MS;
  if (!needsWifi) limitMs = hasFailed ? AFTER_FAILURE_MS : HUB_LIMIT_MS;
  useEffect(() => {
    if (!attempt) return;
    const timer = setTimeout(() => end(false), limitMs);
    return () => clearTimeout(timer);
  }, [attempt, limitMs]);

  return {
    isReconnecting: attempt !== undefined,
    startManualReconnect: useStableCallback(() => {
      if (attempt) return;
      // An excluded appliance only seems to be without Wi-Fi.
      const isExcluded = exclusionStateSelector(getStore().getState()).excludedDeviceIds.includes(deviceId);
      setAttempt({ oldError: error, lacksOnlyWifi: isWithoutWifi && !isExcluded });
      if (isExcluded) reconnectCloud();
    }),
  };
}
