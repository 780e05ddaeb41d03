import { useEffect, useEffectEvent, useState } from 'react';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useBluetoothRequirements } from '@/state/app/useBluetoothRequirements';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector, isWifiRequiredSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { useStable } from '@/ui/shared/useStable';

/** Which links an appliance must have again. */
export const ReconnectSuccessConfig = {
  BLE_ONLY: 0,
  WIFI_ONLY: 1,
  BLE_AND_WIFI: 2,
  BLE_OR_WIFI: 3,
} as const;
export type ReconnectSuccessConfig = (typeof ReconnectSuccessConfig)[keyof typeof ReconnectSuccessConfig];

const { BLE_ONLY, WIFI_ONLY, BLE_AND_WIFI } = ReconnectSuccessConfig;

const HUB_LIMIT_MS = 10_000;
/** What is left for the appliance to come back by itself once the phone has given up. */
const AFTER_FAILURE_MS = 3500;
const SCAN_LIMIT_MS = 20_000;
const WIFI_LIMIT_MS = 7000;

interface Wanted {
  deviceId: string;
  config: ReconnectSuccessConfig;
}

/** A link counts only if the appliance can be used over it; a view that asks for Bluetooth alone has a use for it. */
function isBackSelector(state: RootState, { deviceId, config }: Wanted): boolean {
  const { is_bt_connected, is_wifi_connected } = deviceSelector(state, { deviceId }) ?? {};
  if (config === BLE_ONLY) return !!is_bt_connected;
  if (config === WIFI_ONLY && !is_wifi_connected) return false;
  if (config === BLE_AND_WIFI && !(is_bt_connected && is_wifi_connected)) return false;
  return isReachableSelector(state, { deviceId });
}

/**
 * A hub that is connected over Bluetooth says itself that it has no Wi-Fi. The phone can do nothing for that, and its owner
 * would wait for nothing before the networks are offered.
 */
const isWithoutWifiSelector = (state: RootState, { deviceId }: Pick<Wanted, 'deviceId'>): boolean => {
  const { is_bt_connected, is_wifi_connected } = deviceSelector(state, { deviceId }) ?? {};
  return !!is_bt_connected && !is_wifi_connected;
};

interface Options {
  deviceId: string;
  reconnectSuccessConfig: ReconnectSuccessConfig;
  onReconnectFailCallback: () => void;
  onReconnectSuccessCallback?: () => void;
}

/**
 * One attempt, which always ends, to get an appliance back that the app can't reach. It says nothing to the user: the view that
 * asks for it leads on when it fails.
 */
export function useReconnect({
  deviceId,
  reconnectSuccessConfig: config,
  onReconnectFailCallback,
  onReconnectSuccessCallback,
}: Options) {
  const { manualReconnect, scanForDeviceAndConnect } = useSliceActions('Bluetooth');
  const { permissionRequired } = useBluetoothRequirements();
  const isBack = useAppSelector((state) => isBackSelector(state, { deviceId, config }));
  const needsWifi = useAppSelector((state) => !!isWifiRequiredSelector(state, { deviceId }));
  const isWithoutWifi = useAppSelector((state) => isWithoutWifiSelector(state, { deviceId }));
  const usesBluetooth = !needsWifi || config === BLE_ONLY;
  const error = useAppSelector(({ Bluetooth: requests }) =>
    needsWifi
      ? requests.scanForDeviceAndConnectState?.error
      : requests.reconnectAndSetupState?.error || requests.scanForDeviceState?.error,
  );

  /** The attempt that is under way. `oldError` was there before, and says nothing of it. */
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
    if (isBack || isHopeless) end(isBack);
    else if (!needsWifi) manualReconnect({ deviceId });
    else if (usesBluetooth) scanForDeviceAndConnect({ deviceId });
  }, [
    attempt,
    isBack,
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
    startManualReconnect: useStable(() => {
      if (!attempt) setAttempt({ oldError: error, lacksOnlyWifi: isWithoutWifi });
    }),
  };
}
