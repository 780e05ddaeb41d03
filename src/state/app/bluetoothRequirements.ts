import { select } from 'typed-redux-saga';
import { systemLog } from '@/base/log';
import { phoneModel } from '@/platform/phoneModel';
import { androidBluetoothRequirementsSelector } from './selectors';
import type { AppSliceState } from './types';

/** What Bluetooth still lacks; also the prefix of the texts that explain it. */
export const PermissionEnum = {
  Bluetooth: 'bluetooth',
  Location: 'location',
  ScanAndConnect: 'scanAndConnect',
} as const;
export type PermissionEnum = (typeof PermissionEnum)[keyof typeof PermissionEnum];

type AndroidRequirements = Pick<
  AppSliceState,
  'androidPhoneLocationEnabled' | 'androidAppLocationEnabled' | 'androidScanAndConnectEnabled'
>;

/** Whether Bluetooth may scan and connect on this version of Android; always so on other systems. */
export function getAndroidBluetoothRequirements(has: AndroidRequirements): boolean {
  if (phoneModel.locationRequired) return has.androidPhoneLocationEnabled && has.androidAppLocationEnabled;
  return !phoneModel.scanAndConnectRequired || has.androidScanAndConnectEnabled;
}

/** The same as a step of a worker, from the state. */
export function* yieldAndroidBluetoothRequirements() {
  try {
    return getAndroidBluetoothRequirements(yield* select(androidBluetoothRequirementsSelector));
  } catch (error) {
    systemLog.error('yieldAndroidBluetoothRequirements error:', error);
    return false;
  }
}

/** What to ask the person for before Bluetooth can be used, and whether anything is missing at all. */
export function getMissingPermission(
  has: AndroidRequirements & Pick<AppSliceState, 'iosBluetoothPeripheralEnabled'>,
  btState: string,
): { permissionRequired: boolean; permission: PermissionEnum } {
  const isBluetoothOff =
    btState === 'off' || (phoneModel.bluetoothRequired && !has.iosBluetoothPeripheralEnabled);
  const isReady = getAndroidBluetoothRequirements(has);
  let permission: PermissionEnum = PermissionEnum.Bluetooth;
  if (!isReady)
    permission = phoneModel.locationRequired ? PermissionEnum.Location : PermissionEnum.ScanAndConnect;
  return { permissionRequired: !isReady || isBluetoothOff, permission };
}
