import { type Action, isAnyOf } from '@reduxjs/toolkit';
import { delay, select, take } from 'typed-redux-saga';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, exclusionStateSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { getConnectionState } from './connectionEvents';
import { queryAppliance } from './publish';

/** Pause between two queries. It is shorter than the time after which the user is told that an appliance is offline. */
const QUERY_PAUSE_MS = 10_000;

const hasAbsent = (state: RootState) =>
  Object.values(uniqueDevicesSelector(state)).some((device) => device.is_wifi_connected === 0);

const { updateDevice, setDevices, uniqueDeviceUpdateBulk } = deviceActionCreators;
const isList = isAnyOf(setDevices, uniqueDeviceUpdateBulk);

/** Whether appliances may be offline now: one was reported so, or a list of appliances has arrived. */
const mayBeLoss = (action: Action) =>
  updateDevice.match(action) ? action.payload.device?.is_wifi_connected === 0 : isList(action);

function findOfflineAppliances(state: RootState): string[] {
  if (clientStatusSelector(state) !== ClientStatus.CONNECTED || getConnectionState() !== 'Connected')
    return [];
  const { excludedDeviceIds } = exclusionStateSelector(state);
  return Object.entries(uniqueDevicesSelector(state)).flatMap(([deviceId, device]) =>
    device.is_wifi_connected === 0 && !excludedDeviceIds.includes(deviceId) ? deviceId : [],
  );
}

/**
 * Repeatedly queries appliances that seem to be offline. An idle appliance sends no reports, and would count as offline
 * until the user opens the app again. Any response marks it as online.
 */
export function* queryOfflineAppliances() {
  const queryOffline = withErrorLogging('queryOfflineAppliances error:', function* () {
    for (const deviceId of findOfflineAppliances(yield* select())) yield* queryAppliance(deviceId);
  });
  while (true) {
    // Wait without a timer while all appliances are online, so that the phone can sleep.
    while (!(yield* select(hasAbsent))) yield* take(mayBeLoss);
    yield* delay(QUERY_PAUSE_MS);
    yield* queryOffline();
  }
}
