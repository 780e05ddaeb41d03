import { useEffect } from 'react';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { type AppStore, getStore } from '@/state/access/store';
import { watchState } from '@/state/access/watchState';
import { getAndroidBluetoothRequirements } from '@/state/app/bluetoothRequirements';
import { androidBluetoothRequirementsSelector } from '@/state/app/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';

/**
 * Connects to hubs and probes as soon as the user allows Bluetooth, in a dialog or in the phone's settings. Otherwise
 * the user would have to leave and reopen the app first.
 */
export const watchPermission = (store: AppStore): (() => void) =>
  watchState(
    store,
    (state) => getAndroidBluetoothRequirements(androidBluetoothRequirementsSelector(state)),
    (isAllowed) => {
      if (isAllowed) store.dispatch(bluetoothActionCreators.reconnectBtForAll());
    },
  );

export function useBluetoothEvent(): void {
  useEffect(() => watchBluetooth(getStore()), []);
  useEffect(() => watchPermission(getStore()), []);
}
