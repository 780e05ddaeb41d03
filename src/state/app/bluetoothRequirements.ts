import { select } from 'typed-redux-saga';
import { systemLog } from '@/base/log';
import { phoneModel } from '@/platform/phoneModel';
import { androidBluetoothRequirementsSelector } from './selectors';
import type { AppSliceState } from './types';

/**
 * What the user may still have to allow before Bluetooth can be used. The values are also prefixes of the translation
 * keys that explain them.
 */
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

/** Whether Bluetooth may scan and connect on this version of Android. Always true on other systems. */
export function getAndroidBluetoothRequirements(has: AndroidRequirements): boolean {
  if (phoneModel.locationRequired) return has.androidPhoneLocationEnabled && has.androidAppLocationEnabled;
  return !phoneModel.scanAndConnectRequired || has.androidScanAndConnectEnabled;
}

/** `getAndroidBluetoothRequirements` for workers, with the values from the state. */
export function* yieldAndroidBluetoothRequirements() {
  try {
    return getAndroidBluetoothRequirements(yield* select(androidBluetoothRequirementsSelector));
  } catch (error) {
    systemLog.error('yieldAndroidBluetoothRequirements error:', error);
    return false;
  }
}

/** Returns whether Bluetooth still needs something from the user, and which permission to request. */
export function getMissingBluetoothPermission(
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
