import { call, put, select, take } from 'typed-redux-saga';
import { APP_NAME } from '@/base/appName';
import { Errors, getPromiseError } from '@/base/errors';
import { sagaLog } from '@/base/log';
import { check, openSettings } from '@/platform/permissions';
import { PERMISSIONS, type PermissionStatus } from '@/platform/permissions/types';
import { phoneInfo } from '@/platform/phoneInfo';
import { phoneModel } from '@/platform/phoneModel';
import { appActionCreators as actions } from '@/state/app/actions';
import { yieldAndroidBluetoothRequirements } from '@/state/app/bluetoothRequirements';
import { requestPermission } from '@/state/app/permissionRequests';
import { androidBluetoothRequirementsSelector } from '@/state/app/selectors';

const { ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION, BLUETOOTH_CONNECT, BLUETOOTH_SCAN } =
  PERMISSIONS.ANDROID;

/**
 * Returns the location permission that Bluetooth scans need. From Android 10 on, scans find nothing with permission for
 * the coarse location only.
 */
export const getAndroidLocationConst = () =>
  phoneModel.androidLevel < 29 ? ACCESS_COARSE_LOCATION : ACCESS_FINE_LOCATION;

const isGranted = (status: PermissionStatus) => status === 'granted';
/** Whether the system no longer asks the user for the permission. Only the phone's settings can change it then. */
const isBlocked = (status: PermissionStatus) => status === 'blocked' || status === 'unavailable';

function* readLocation() {
  if (!phoneModel.locationRequired) {
    return {
      androidLocationPermission: 'granted',
      androidPhoneLocationEnabled: true,
      androidAppLocationEnabled: true,
    };
  }
  return {
    androidPhoneLocationEnabled: yield* call(phoneInfo.isLocationEnabled),
    androidAppLocationEnabled: isGranted(yield* call(check, getAndroidLocationConst())),
  };
}

function* readScanAndConnect() {
  if (!phoneModel.scanAndConnectRequired) {
    return {
      androidBluetoothScanPermission: 'granted',
      androidBluetoothConnectPermission: 'granted',
      androidScanAndConnectEnabled: true,
    };
  }
  const connect = yield* call(check, BLUETOOTH_CONNECT);
  const scan = yield* call(check, BLUETOOTH_SCAN);
  return { androidScanAndConnectEnabled: isGranted(connect) && isGranted(scan) };
}

/** Stores the permissions for Bluetooth in the state. Never shows a dialog. */
export function* checkBluetoothRequirements() {
  try {
    if (phoneModel.bluetoothRequired) {
      const status = yield* call(check, PERMISSIONS.IOS.BLUETOOTH);
      yield* put(actions.setAppState({ iosBluetoothPeripheralEnabled: isGranted(status) }));
    } else {
      const location = yield* call(readLocation);
      const scanAndConnect = yield* call(readScanAndConnect);
      yield* put(actions.setAppState({ ...location, ...scanAndConnect }));
    }
    yield* put(actions.checkBluetoothRequirementsSuccess());
  } catch (error) {
    sagaLog.error('checkBluetoothRequirements error:', error);
    yield* put(actions.checkBluetoothRequirementsFailed(getPromiseError(error)));
  }
}

/** Reports the outcome of a permission request. `code` contains the user's answers. */
function* reportPermissionOutcome(statuses: PermissionStatus[], code: string) {
  if (statuses.every(isGranted)) {
    // Update the state first, so that whatever needs the permission can continue without another request.
    yield* call(checkBluetoothRequirements);
    yield* put(actions.turnOnAndroidBluetoothRequirementsSuccess());
    return;
  }
  const message = `${APP_NAME} needs location access for basic features like connecting to your product.`;
  const error = Errors.Permissions.LocationRequired({ code, message });
  yield* put(actions.turnOnAndroidBluetoothRequirementsFailed(error.promiseError));
  if (statuses.some(isBlocked)) yield* call(openSettings);
}

function* requestLocation() {
  const location = yield* call(requestPermission, getAndroidLocationConst());
  yield* put(actions.setAppState({ androidLocationPermission: location }));
  yield* call(reportPermissionOutcome, [location], location);
  const { androidPhoneLocationEnabled } = yield* select(androidBluetoothRequirementsSelector);
  // If only the phone's location service is off, open its settings: scans find nothing without it.
  if (isGranted(location) && !androidPhoneLocationEnabled) yield* call(phoneInfo.openLocationSettings);
}

function* requestScanAndConnect() {
  const scan = yield* call(requestPermission, BLUETOOTH_SCAN);
  const connect = yield* call(requestPermission, BLUETOOTH_CONNECT);
  yield* put(
    actions.setAppState({ androidBluetoothScanPermission: scan, androidBluetoothConnectPermission: connect }),
  );
  yield* call(reportPermissionOutcome, [scan, connect], `SCAN: ${scan} CONNECT: ${connect}`);
}

export function* turnOnAndroidBluetoothRequirements() {
  try {
    yield* put(actions.checkBluetoothRequirements());
    const checked = yield* take([
      actions.checkBluetoothRequirementsSuccess,
      actions.checkBluetoothRequirementsFailed,
    ]);
    if (actions.checkBluetoothRequirementsFailed.match(checked)) {
      yield* put(actions.turnOnAndroidBluetoothRequirementsFailed(checked.payload));
    } else if (yield* call(yieldAndroidBluetoothRequirements)) {
      yield* put(
        actions.setAppState({
          androidLocationPermission: 'granted',
          androidBluetoothScanPermission: 'granted',
          androidBluetoothConnectPermission: 'granted',
        }),
      );
      yield* put(actions.turnOnAndroidBluetoothRequirementsSuccess());
    } else if (phoneModel.locationRequired) yield* call(requestLocation);
    else yield* call(requestScanAndConnect);
  } catch (error) {
    sagaLog.error('turnOnAndroidBluetoothRequirements error:', error);
    yield* put(actions.turnOnAndroidBluetoothRequirementsFailed(getPromiseError(error)));
  }
}
