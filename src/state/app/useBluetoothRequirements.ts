import { useMemo } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { getMissingBluetoothPermission } from './bluetoothRequirements';
import { androidBluetoothRequirementsSelector, iosBluetoothPeripheralSelector } from './selectors';

export function useBluetoothRequirements() {
  const android = useAppSelector(androidBluetoothRequirementsSelector);
  const iosBluetoothPeripheralEnabled = useAppSelector(iosBluetoothPeripheralSelector);
  const btState = useAppSelector(deviceBtStateSelector);
  return useMemo(
    () => getMissingBluetoothPermission({ ...android, iosBluetoothPeripheralEnabled }, btState),
    [android, iosBluetoothPeripheralEnabled, btState],
  );
}
