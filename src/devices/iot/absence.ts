import { type Action, isAnyOf } from '@reduxjs/toolkit';
import { delay, select, take } from 'typed-redux-saga';
import { guarded } from '@/state/access/guarded';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { clientStatusSelector, exclusionStateSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { getConnectionState } from './connectionEvents';
import { askAppliance } from './publish';

/** Sooner than somebody is told that an appliance has gone. */
const LOOK_MS = 10_000;

const hasAbsent = (state: RootState) =>
  Object.values(uniqueDevicesSelector(state)).some((device) => device.is_wifi_connected === 0);

const { updateDevice, setDevices, uniqueDeviceUpdateBulk } = deviceActionCreators;
const isList = isAnyOf(setDevices, uniqueDeviceUpdateBulk);

/** An appliance has left the cloud, or a list of appliances has come. */
const mayBeLoss = (action: Action) =>
  updateDevice.match(action) ? action.payload.device?.is_wifi_connected === 0 : isList(action);

function findAbsent(state: RootState): string[] {
  if (clientStatusSelector(state) !== ClientStatus.CONNECTED || getConnectionState() !== 'Connected')
    return [];
  const { excludedDeviceIds } = exclusionStateSelector(state);
  return Object.entries(uniqueDevicesSelector(state)).flatMap(([deviceId, device]) =>
    device.is_wifi_connected === 0 && !excludedDeviceIds.includes(deviceId) ? deviceId : [],
  );
}

/**
 * Asks those that seem to have left the cloud again and again. An appliance at rest says nothing by itself, and would count
 * as lost until somebody comes back to the app. Any answer brings it back.
 */
export function* watchAbsence() {
  const ask = guarded('watchAbsence error:', function* () {
    for (const deviceId of findAbsent(yield* select())) yield* askAppliance(deviceId);
  });
  while (true) {
    // While everybody is there, the phone may sleep.
    while (!(yield* select(hasAbsent))) yield* take(mayBeLoss);
    yield* delay(LOOK_MS);
    yield* ask();
  }
}
