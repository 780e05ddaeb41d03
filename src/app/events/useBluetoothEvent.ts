import { useEffect } from 'react';
import { watchBluetooth } from '@/devices/bluetooth/intake';
import { getStore } from '@/state/access/store';

export function useBluetoothEvent(): void {
  useEffect(() => watchBluetooth(getStore()), []);
}
