import { select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { sentryAddBreadcrumb } from '@/platform/crashReporting';
import { matchReports } from '@/state/access/matchReports';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { netInfoSelector } from '@/state/network/selectors';
import { CookConnection, cookConnectionSelector, isCookDisconnected } from '@/state/process/cookConnection';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';

/**
 * Returns the state of all connections, which explains why an appliance was shown as disconnected. Contains only ids,
 * because names are private.
 */
function describeLinks(state: RootState, deviceId: string) {
  const { is_wifi_connected: wifi, is_bt_connected: bluetooth } = deviceSelector(state, { deviceId }) ?? {};
  const { type: network, isInternetReachable: internet } = netInfoSelector(state);
  const link = cookConnectionSelector(state, { deviceId });
  return { deviceId, link, cloud: clientStatusSelector(state), wifi, bluetooth, network, internet };
}

/**
 * Adds a line to the log and to crash reports when an appliance is disconnected or connected again. The line contains
 * the state of all connections.
 */
export function* logConnectionChanges() {
  const disconnected = new Set<string>();
  const hasChanged = (state: RootState, deviceId: string) => {
    const link = cookConnectionSelector(state, { deviceId });
    return link !== CookConnection.Awaited && isCookDisconnected(link) !== disconnected.has(deviceId);
  };
  const note = withErrorLogging('noteLinks error:', function* () {
    const state: RootState = yield* select();
    for (const deviceId of Object.keys(uniqueDevicesSelector(state))) {
      if (!hasChanged(state, deviceId)) continue;
      const isFound = disconnected.delete(deviceId);
      if (!isFound) disconnected.add(deviceId);
      const message = isFound ? 'Appliance found' : 'Appliance lost';
      const data = describeLinks(state, deviceId);
      workerLog.info(`${message}:`, data);
      sentryAddBreadcrumb({ category: 'appliance', type: 'system', level: 'info', message, data });
    }
  });
  const { updateDevice } = deviceActionCreators;
  yield* takeEvery(
    matchReports(updateDevice.match, (state, { deviceId }) => hasChanged(state, deviceId)),
    note,
  );
  // Also check when the phone's own connection to the cloud changes, because all appliances may be affected at the same
  // time.
  yield* takeEvery(wifiActionCreators.setWifiState, note);
}
