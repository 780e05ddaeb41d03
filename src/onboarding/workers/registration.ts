import { delay, fork, put, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { DeviceAccessRoleEnum, sharedDeviceRoles } from '@/base/catalogue/access';
import { actionToCharacteristic } from '@/base/catalogue/profiles';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { loadUserDevices } from '@/cloud/signedInUser/loadUserDevices';
import { mergeBackendDeviceWithCurrent } from '@/cloud/signedInUser/mergeBackendDevice';
import { getBluetoothRecord } from '@/devices/bluetooth/requestTarget';
import { reconnectPubSubClient } from '@/devices/iot/connection';
import { updateDeviceBackend } from '@/devices/management/settings';
import { removeAllSharedDevices } from '@/devices/management/shares';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import { cognitoIdSelector, tokenSelector, userSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleRequestResult } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { deviceRoleSelector, deviceSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { notificationKeySelector } from '@/state/userClient/selectors';
import { dispatchAndWait, getAnalyticsMessage, mustJoinWifi } from './steps';
import { restoreWifiSetup } from './wifiSetup';

/** Pause before the app reconnects to the cloud. Skipped if the appliance was just registered. */
const PAUSE_MS = 1500;

/**
 * Returns the appliance's record, updated with the current data of the devices service. Undefined if the service's data
 * isn't available. Never throws.
 */
export function* fetchAndMergeDeviceById(
  deviceId: string,
  currentDevice: DeviceRecord | undefined,
): SagaGenerator<DeviceRecord | undefined> {
  try {
    const accessToken = yield* select(tokenSelector);
    if (!accessToken) return undefined;
    const { records } = yield* loadUserDevices(accessToken, deviceId);
    const backendDevice = records.find(({ device_id }) => device_id === deviceId);
    return backendDevice && mergeBackendDeviceWithCurrent({ backendDevice, currentDevice });
  } catch (error) {
    workerLog.error('fetchAndMergeDeviceById error:', error);
    return undefined;
  }
}

function* write(deviceId: string, updates: string[], values: unknown[]): SagaGenerator<void> {
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates, values, requestId }));
  // Wait without a time limit, because every write ends with a response or an error.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if (error) throw error;
}

function* hasCharacteristic(deviceId: string) {
  const characteristics =
    actionToCharacteristic[(yield* getBluetoothRecord(deviceId))?.category_id ?? ''] ?? {};
  return (name: string) => name in characteristics;
}

/**
 * Writes the owner's IDs to the appliance. It needs them to use the owner's topics in the cloud and to notify this
 * phone.
 */
function* writeOwner(deviceId: string): SagaGenerator<void> {
  const { first_name, user_id, cognito_id } = yield* select(userSelector);
  if (!user_id || !cognito_id) {
    throw Errors.RequestFailed({
      message: `Failed to register device. ${user_id ? 'Cognito ID' : 'User ID'} is missing.`,
      translationKey: 'errors:bluetooth.failedToRegisterDevice',
    });
  }
  const isKnown = yield* hasCharacteristic(deviceId);
  const owner = Object.entries({
    user_id,
    cognito_id,
    user_name: first_name,
    notification_key: yield* select(notificationKeySelector),
  }).filter(([name, value]) => value && isKnown(name));
  yield* write(
    deviceId,
    owner.map(([name]) => name),
    owner.map(([, value]) => value),
  );
}

const isShared = (role: string | undefined) => !!role && sharedDeviceRoles.includes(role);

const asOwner = { role: DeviceAccessRoleEnum.Owner, shared_device_id: '', owner_cognito_id: '' };

/** Updates the appliance's record with the data of the devices service. */
function* refresh(deviceId: string) {
  const listed = yield* fetchAndMergeDeviceById(deviceId, yield* getBluetoothRecord(deviceId));
  if (listed) yield* put(deviceActionCreators.updateDevice({ deviceId, device: { ...listed, ...asOwner } }));
}

/** Stores the user as the appliance's owner on this phone, even if it was shared with them before. */
function* storeUserAsOwner(deviceId: string): SagaGenerator<void> {
  const wasGuest = isShared(yield* select(deviceRoleSelector, { deviceId }));
  const device = { ...(yield* getBluetoothRecord(deviceId)), ...asOwner };
  yield* put(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
  // End the old share. Otherwise the next sync of shared appliances would treat the owner as a guest again.
  if (wasGuest) yield* fork(removeAllSharedDevices, deviceId);
}

/**
 * Whether the user only has the appliance because its owner shares it. After a reset, the appliance belongs to the user
 * who sets it up.
 */
function* isGuest(deviceId: string) {
  const { role, is_register_available, registered } = (yield* getBluetoothRecord(deviceId)) ?? {};
  if (is_register_available || registered === 0) return false;
  // Also check the role that is stored with the account. After a mere reconnection, the cloud wasn't asked for the
  // role.
  return isShared(role) || isShared(yield* select(deviceRoleSelector, { deviceId }));
}

/**
 * Whether the phone is offline and the appliance is already in the account. An appliance that was reset must be
 * registered again.
 */
function* isOfflineAndRegistered(deviceId: string) {
  if ((yield* select(isInternetReachableSelector)) !== false) return false;
  return (
    (yield* getBluetoothRecord(deviceId))?.registered !== 0 && !!(yield* select(deviceSelector, { deviceId }))
  );
}

/** Registers the connected appliance to the user's account. A shared appliance stays registered to its owner. */
export function* registerDevice({ payload }: ReturnType<typeof actions.registerDevice>): SagaGenerator<void> {
  const { deviceId } = payload;
  const own = { deviceId };
  const { signature, registered, device } = (yield* getBluetoothRecord(deviceId)) ?? {};
  const parameters = { device_id: deviceId, model_number: device?.model_number };
  try {
    if ((yield* isGuest(deviceId)) || (yield* isOfflineAndRegistered(deviceId))) {
      yield* put(withMeta(actions.registerDeviceSuccess(true), own));
      return;
    }
    const failure = yield* dispatchAndWait(
      deviceActionCreators.register({ deviceId, signature, registered }),
      deviceActionCreators.registerSuccess,
      deviceActionCreators.registerFailed,
    );
    if (failure) throw failure;
    yield* writeOwner(deviceId);
    yield* storeUserAsOwner(deviceId);
    // The appliance is registered, so don't wait for the following requests.
    if (device?.device_name) yield* spawn(updateDeviceBackend, deviceId, { name: device.device_name });
    yield* spawn(refresh, deviceId);
    yield* put(withMeta(actions.registerDeviceSuccess(true), own));
    logEvent('device.registered_success', parameters);
  } catch (error) {
    workerLog.error('registerDevice error:', error);
    yield* put(withMeta(actions.registerDeviceFailed(getPromiseError(error)), own));
    const isNew = !(yield* select(deviceSelector, own));
    // Disconnect the appliance, so that the next attempt pairs it again. Appliances that need a Wi-Fi network stay
    // connected, because they can still be registered when a network is chosen.
    if (isNew && !(yield* mustJoinWifi(deviceId)))
      yield* put(actions.disconnect({ deviceId, removeBond: true }));
    const description = getAnalyticsMessage(error, 'failed to register device');
    logEvent('device.registered_failed', { ...parameters, error: description });
  }
}

/**
 * Writes the owner's identity to an appliance that lacks it, because the cloud would refuse the appliance without it.
 * This happens if the appliance was set up without Wi-Fi. Returns the error if there is one.
 */
export function* checkCognitoId(deviceId: string): SagaGenerator<{ error: unknown } | undefined> {
  try {
    const cognitoId = yield* select(cognitoIdSelector);
    const isOwner = (yield* select(deviceRoleSelector, { deviceId })) === DeviceAccessRoleEnum.Owner;
    const isKnown = yield* hasCharacteristic(deviceId);
    if (!isOwner || !isKnown('cognito_id') || (yield* mustJoinWifi(deviceId))) return undefined;

    const requestId = getRequestId();
    yield* put(actions.read({ deviceId, updates: ['cognito_id'], requestId }));
    const { data, error } = yield* waitForCommandResponse(requestId, deviceId);
    if (error) return { error };
    const [first] = data as BleRequestResult[];
    if (cognitoId && !String(first?.value ?? '').trim()) yield* write(deviceId, ['cognito_id'], [cognitoId]);
    return undefined;
  } catch (error) {
    workerLog.error('checkCognitoId error:', error);
    return { error };
  }
}

function* getLinkFailure(deviceId: string): SagaGenerator<PromiseError | undefined> {
  try {
    yield* restoreWifiSetup(deviceId);
    return undefined;
  } catch (error) {
    workerLog.warn('Failed to restore the Bluetooth connection:', error);
    return getPromiseError(error);
  }
}

/** Registers the appliance if necessary, and subscribes to its reports in the cloud. */
export function* registerDeviceAndSubscribe(
  payload: ReturnType<typeof actions.registerDeviceAndSubscribe>['payload'],
): SagaGenerator<void> {
  const { deviceId, isChangeNetwork } = payload;
  const own = { deviceId };
  try {
    const isFirst = !isChangeNetwork && (yield* mustJoinWifi(deviceId));
    let failure = yield* getLinkFailure(deviceId);
    const identity = failure ? undefined : yield* checkCognitoId(deviceId);
    if (identity) failure = getPromiseError(identity.error);
    if (!failure && isFirst) {
      failure = yield* dispatchAndWait(
        actions.registerDevice(payload),
        actions.registerDeviceSuccess,
        actions.registerDeviceFailed,
      );
    }
    if (failure) {
      yield* put(withMeta(actions.registerDeviceAndSubscribeFailed(failure), own));
      return;
    }
    if (!isFirst) yield* delay(PAUSE_MS);
    yield* reconnectPubSubClient();
    yield* put(withMeta(actions.registerDeviceAndSubscribeSuccess(true), own));
  } catch (error) {
    workerLog.error('registerDeviceAndSubscribe error:', error);
    const failure = Errors.RequestFailed({
      message: 'Failed to register device',
      translationKey: 'errors:bluetooth.failedToRegisterDevice',
    }).promiseError;
    yield* put(withMeta(actions.registerDeviceAndSubscribeFailed(failure), own));
  }
}
