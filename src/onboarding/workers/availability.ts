import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { Errors, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { getBluetoothRecord } from '@/devices/bluetooth/requestTarget';
import { fetchShares, isSharedWithUser } from '@/devices/management/shares';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { userIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { DiscoveredPeripheral } from '@/state/bluetooth/types';

/**
 * Time limit for the pairing. The user may have to find the button on the appliance and to accept the phone's pairing
 * request.
 */
const CONNECT_LIMIT_MS = 40_000;

const unreachable = Errors.ServerError({
  message:
    'We could not reach our servers to check the registration status of this appliance. Please try again, or contact customer support if the problem persists.',
  translationKey: 'errors:bluetooth.registrationStatusUnknown',
}).promiseError;

/**
 * Whether the appliance's owner shares it with the user. If so, stores the user's role. Returns undefined if this is
 * unknown. Never throws.
 */
export function* checkIfSharedUser(deviceId: string): SagaGenerator<boolean | undefined> {
  try {
    const user_id = yield* select(userIdSelector);
    const { shares, isComplete } = yield* call(fetchShares);
    const share = shares.find((one) => one.device_id === deviceId && isSharedWithUser(one, { user_id }));
    if (!share) return isComplete ? false : undefined;
    const device = { role: share.permission ?? undefined };
    yield* put(actions.updateDevice({ deviceId, device, force: true }));
    return true;
  } catch (error) {
    workerLog.error('checkIfSharedUser error:', error);
    return undefined;
  }
}

/**
 * Resets the results of an earlier check, which may be outdated. For example, the user may now own an appliance that
 * was only shared with them before.
 */
function* resetEarlierCheck(deviceId: string) {
  const { role, is_register_available } = (yield* getBluetoothRecord(deviceId)) ?? {};
  if (!role && !is_register_available) return;
  const device = { role: DeviceAccessRoleEnum.Owner, is_register_available: false };
  yield* put(actions.updateDevice({ deviceId, device }));
}

/**
 * Whether the user may add the appliance. This depends on its record in the cloud and on what the appliance itself
 * advertises. Never throws.
 */
export function* checkIfProductAvailable({
  advertisingData = {},
}: DiscoveredPeripheral): SagaGenerator<{ isAvailable: boolean; error?: PromiseError }> {
  const { device_id: deviceId = '', registered } = advertisingData;
  const isUnregistered = registered === 0;
  try {
    yield* resetEarlierCheck(deviceId);
    const { is_available: isFree, is_owner: isOwner } = yield* fetchApi({
      ...DEVICES_SERVICE,
      functionName: 'checkRegistrationStatus',
      functionParams: [deviceId],
    });
    if (isFree && !isUnregistered) {
      return { isAvailable: false, error: Errors.NeedFactoryReset().promiseError };
    }
    if (isFree) {
      const device = { is_register_available: true };
      yield* put(actions.updateDevice({ deviceId, device, force: true }));
      return { isAvailable: true };
    }
    // If the appliance was reset, anyone may add it, even if the cloud still lists an owner: only someone who has it at
    // hand can reset it.
    if (isUnregistered) return { isAvailable: true };
    const isShared = yield* checkIfSharedUser(deviceId);
    if (isOwner || isShared) return { isAvailable: true };
    return {
      isAvailable: false,
      error: isShared === undefined ? unreachable : Errors.AlreadyRegistered().promiseError,
    };
  } catch (error) {
    workerLog.error('checkIfProductAvailable error:', error);
    return { isAvailable: false, error: unreachable };
  }
}

/**
 * Pairs an appliance, if the user may add it. With `connectToBtOnly` the appliance is already set up, so it is paired
 * without this check.
 */
export function* checkIfAvailableAndConnect({
  peripheral,
  connectToBtOnly,
}: ReturnType<typeof actions.checkIfAvailableAndConnect>['payload']): SagaGenerator<void> {
  const deviceId = peripheral.advertisingData?.device_id ?? '';
  const own = { deviceId };
  const fail = (error: PromiseError) => put(withMeta(actions.checkIfAvailableAndConnectFailed(error), own));
  try {
    if (!connectToBtOnly) {
      const { isAvailable, error = unreachable } = yield* checkIfProductAvailable(peripheral);
      if (!isAvailable) {
        yield* fail(error);
        return;
      }
    }
    yield* put(actions.connect({ peripheral, isOnboarding: true }));
    const { outcome } = yield* race({
      outcome: takeOutcome(actions.connectSuccess, actions.connectFailed, own),
      timeout: delay(CONNECT_LIMIT_MS),
    });
    if (outcome?.succeeded) {
      yield* put(withMeta(actions.checkIfAvailableAndConnectSuccess(outcome.payload), own));
    } else if (outcome) yield* fail(outcome.payload);
    else {
      // Cancel the pairing. If it succeeded later, a new appliance would be paired but not registered.
      if (!connectToBtOnly) {
        yield* put(actions.disconnect({ deviceId, peripheralId: peripheral.id, removeBond: true }));
      }
      yield* fail(
        Errors.RequestTimedOut({
          message: 'Failed to find device. Please try again!',
          translationKey: 'errors:bluetooth.failedToFindDevice',
        }).promiseError,
      );
    }
  } catch (error) {
    workerLog.error('checkIfAvailableAndConnect error:', error);
    yield* fail(Errors.ConnectionFailed().promiseError);
  }
}
