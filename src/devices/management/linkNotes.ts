import { select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { sentryAddBreadcrumb } from '@/platform/crashReporting';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceSelector, uniqueDevicesSelector } from '@/state/device/selectors';
import { netInfoSelector } from '@/state/network/selectors';
import { CookLink, cookLinkSelector, isCookLost } from '@/state/process/heard';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';

/** What answers "why did it say Disconnected?". Ids only: names are the person's own. */
function describeLinks(state: RootState, deviceId: string) {
  const { is_wifi_connected: wifi, is_bt_connected: bluetooth } = deviceSelector(state, { deviceId }) ?? {};
  const { type: network, isInternetReachable: internet } = netInfoSelector(state);
  const link = cookLinkSelector(state, { deviceId });
  return { deviceId, link, cloud: clientStatusSelector(state), wifi, bluetooth, network, internet };
}

/** Leaves a line in the log and in crash reports when an appliance is lost or found, with all links of that moment. */
export function* noteLinks() {
  const lost = new Set<string>();
  const hasChanged = (state: RootState, deviceId: string) => {
    const link = cookLinkSelector(state, { deviceId });
    return link !== CookLink.Awaited && isCookLost(link) !== lost.has(deviceId);
  };
  const note = guarded('noteLinks error:', function* () {
    const state: RootState = yield* select();
    for (const deviceId of Object.keys(uniqueDevicesSelector(state))) {
      if (!hasChanged(state, deviceId)) continue;
      const isFound = lost.delete(deviceId);
      if (!isFound) lost.add(deviceId);
      const message = isFound ? 'Appliance found' : 'Appliance lost';
      const data = describeLinks(state, deviceId);
      workerLog.info(`${message}:`, data);
      sentryAddBreadcrumb({ category: 'appliance', type: 'system', level: 'info', message, data });
    }
  });
  const { updateDevice } = deviceActionCreators;
  yield* takeEvery(
    concerning(updateDevice.match, (state, { deviceId }) => hasChanged(state, deviceId)),
    note,
  );
  // The phone has lost or found them all.
  yield* takeEvery(wifiActionCreators.setWifiState, note);
}
