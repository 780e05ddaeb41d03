import { ConnectionConfig, WifiDisconnectionWarningType as Warning } from '@/base/catalogue/statusCodes';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { isCloudReachableSelector } from '@/state/device/reachability';
import { deviceSelector, recordedDataSelector } from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Cook {
  deviceId: string;
  sessionId: string | undefined;
}

/**
 * Why a cook that was started over Wi-Fi now uses Bluetooth. Undefined if there is no problem that the user can solve.
 */
function wifiWarningSelector(state: RootState, { deviceId, sessionId }: Cook): Warning | undefined {
  const hub = deviceSelector(state, { deviceId }) ?? {};
  const clientStatus = clientStatusSelector(state);
  const hasTimeDrift = hasTimeDriftSelector(state);
  const isOnCloud = isCloudReachableSelector(state, { deviceId }) && !hasTimeDrift;
  const recorded = recordedDataSelector(state, { recordedDataId: sessionId });
  if (recorded?.connectivityType !== 'wifi' || isOnCloud || !hub.is_bt_connected) return undefined;
  if (isInternetReachableSelector(state) !== true) return Warning.NoInternet;
  if (hasTimeDrift) return Warning.TimeDrift;
  return clientStatus === ClientStatus.DISCONNECTED ? Warning.CloudDisconnected : undefined;
}

/** For each warning, the drawer that helps the user. */
const configs = {
  [Warning.NoInternet]: ConnectionConfig.NO_INTERNET_BUT_BLE,
  [Warning.TimeDrift]: ConnectionConfig.TIME_DRIFT_BUT_BLE,
  [Warning.CloudDisconnected]: ConnectionConfig.NO_CLOUD_CONNECTION_BUT_BLE,
} as const;

/**
 * Whether a cook has lost its Wi-Fi and continues over Bluetooth. The warning replaces the cook's state until the user
 * dismisses it. After that, a small tag remains.
 */
export function useWifiDisconnectionWarning({ deviceId, sessionId }: Cook) {
  const { registerRecordedData } = useSliceActions('Device');
  const warning = useAppSelector((state) => wifiWarningSelector(state, { deviceId, sessionId }));
  const dismissed = useAppSelector(
    (state) => recordedDataSelector(state, { recordedDataId: sessionId })?.dismissedWifiWarning,
  );
  const isDismissed = warning === dismissed;
  return {
    showWarningScreen: !!warning && !isDismissed,
    showWarningBanner: !!warning && isDismissed,
    hasWifiDisconnectionWarning: !!warning,
    isNoInternetWarning: warning === Warning.NoInternet,
    isTimeDriftWarning: warning === Warning.TimeDrift,
    isCloudDisconnectedWarning: warning === Warning.CloudDisconnected,
    connectionConfig: warning && configs[warning],
    dismissWarning: useStableCallback(() => {
      if (warning && sessionId) {
        registerRecordedData({ id: sessionId, data: { dismissedWifiWarning: warning } });
      }
    }),
  };
}

export type WifiWarningState = ReturnType<typeof useWifiDisconnectionWarning>;
