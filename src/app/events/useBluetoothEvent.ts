import { useEffect } from 'react';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { type AppStore, getStore } from '@/state/access/store';
import { getAndroidBluetoothRequirements } from '@/state/app/bluetoothRequirements';
import { androidBluetoothRequirementsSelector } from '@/state/app/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { watchState } from './watchState';

/**
 * A person who has just allowed Bluetooth, in a dialog or in the phone's settings, shall not have to leave the app and come
 * back before hubs and probes are heard.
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
