import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { keepClientAlive } from '@/devices/iot/ping';
import { awaitOutcome, COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { waitForV1CommandResponse } from '@/devices/protocol/cookerProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { takeOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceSelector, isBtConnectedSelector, modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { isReachable } from './wifiCheck';

/** How long an appliance may take to confirm what was written over Bluetooth, in ms. */
const WRITE_WAIT = 5000;
/**
 * Time in ms within which the app learns whether a command could be sent. The connection to the cloud may have to be
 * renewed first.
 */
const PUBLICATION_WAIT = 10_000;

const failure = () =>
  Errors.RequestFailed({
    message: 'Failed to factoryReset',
    translationKey: 'errors:device.failedToFactoryReset',
  });
/** Error of a reset if the appliance doesn't respond. Also shown after unexpected errors. */
export const resetFailure = Errors.ServerError({
  message:
    'Failed to reset. Make sure the appliance and your phone or tablet are connected to Wi-Fi. Then, try again.',
  translationKey: 'errors:device.failedToReset',
});
const timeout = () => Errors.RequestTimedOut({ message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT });

interface Own {
  deviceId: string;
  requestId: RequestId;
}

type Reset = ReturnType<typeof actions.factoryReset>['payload'];

/** Resolves if a command couldn't be sent to the cloud. */
const waitForSendFailure = (own: Own) =>
  takePayload(
    wifiActionCreators.publishFailed,
    ({ deviceId, requestId }) => deviceId === own.deviceId && requestId === own.requestId,
  );

/** Outcome of a command. Undefined if there was no response. */
type Outcome = { error?: unknown } | undefined;

/**
 * Throws unless the appliance has confirmed the reset. Without a response it may still contain the user's account and
 * Wi-Fi settings.
 */
function throwUnlessConfirmed(outcome: Outcome): void {
  if (!outcome || outcome.error) throw outcome?.error ?? timeout();
}

const hasNoResponse = (outcome: Outcome) =>
  !outcome || (outcome.error && getPromiseError(outcome.error).code === APP_ERROR.REQUEST_TIMED_OUT);

/** Whether the appliance responds. Asks twice, because a response may be lost. */
function* isResponding(deviceId: string): SagaGenerator<boolean> {
  return (yield* isReachable(deviceId)) || (yield* isReachable(deviceId));
}

/**
 * Resets an appliance through the cloud. Throws if that fails. A reset also deletes the Wi-Fi settings, often before
 * the response has arrived. No response therefore means success, but only if:
 * - the appliance responded just before the reset. Otherwise it may have no power, or continue to cook.
 * - this phone is still connected to the cloud.
 */
function* resetOverCloud(own: Own, send: () => SagaGenerator<Outcome>): SagaGenerator<void> {
  const { deviceId } = own;
  if (!(yield* isResponding(deviceId))) throw resetFailure;
  const { outcome, refusal } = yield* race({ outcome: send(), refusal: waitForSendFailure(own) });
  if (refusal) throw failure();
  if (!hasNoResponse(outcome)) throwUnlessConfirmed(outcome);
  else if ((yield* isResponding(deviceId)) || !(yield* keepClientAlive({ retryNumber: 2 }))) throw failure();
}

const resetByCommand = (own: Own, version: 'v2' | 'v3', command: string) =>
  resetOverCloud(own, function* () {
    const { deviceId, requestId } = own;
    yield* put(wifiActionCreators.publish({ deviceId, payload: { requestId, command }, version }));
    return yield* awaitOutcome(own);
  });

/** Whether a nearby appliance reports over Bluetooth that it has no owner. This means that it was reset. */
function* isNew(deviceId: string): SagaGenerator<boolean> {
  yield* put(bluetoothActionCreators.scanForDevice({ deviceId }));
  const { scanForDeviceSuccess, scanForDeviceFailed } = bluetoothActionCreators;
  const search = yield* takeOutcome(scanForDeviceSuccess, scanForDeviceFailed, { deviceId });
  return search.succeeded && search.payload.peripheral.advertisingData?.registered === 0;
}

function* awaitBluetooth(own: Own, limitMs: number): SagaGenerator<void> {
  const outcome = yield* awaitOutcome(own, limitMs);
  // Whether the Bluetooth connection has ended without a response. The reset itself may be the reason, so check whether
  // the appliance is new.
  const isCutOff = Boolean(!outcome || outcome.error) && !(yield* select(isBtConnectedSelector, own));
  if (!(isCutOff && (yield* isNew(own.deviceId)))) throwUnlessConfirmed(outcome);
}

function* resetByWriting(deviceId: string): SagaGenerator<void> {
  const own = { deviceId, requestId: getRequestId() };
  yield* put(bluetoothActionCreators.write({ ...own, updates: ['factory_reset'], values: ['1'] }));
  yield* awaitBluetooth(own, WRITE_WAIT);
}

const resetBySetting = (own: Own) =>
  resetOverCloud(own, function* () {
    const { deviceId, requestId: command } = own;
    yield* put(actions.deviceSetBulk({ deviceId, setters: ['factory_reset'], values: [{ command }] }));
    const { report } = yield* race({
      report: waitForV1CommandResponse(command, deviceId),
      silence: delay(PUBLICATION_WAIT),
    });
    return report;
  });

function* resetCooker({ deviceId, useBTOnly }: Reset): SagaGenerator<void> {
  const { is_wifi_connected, is_bt_connected } = (yield* select(deviceSelector, { deviceId })) ?? {};
  if (is_wifi_connected && !useBTOnly) {
    yield* resetBySetting({ deviceId, requestId: getRequestId('v1') });
  } else if (is_bt_connected) yield* resetByWriting(deviceId);
  else throw failure();
}

function* resetHub({ deviceId, useBTOnly }: Reset): SagaGenerator<void> {
  const own = { deviceId, requestId: getRequestId('v2') };
  const link = yield* checkConnectivity({ deviceId, useBTOnly });
  if (!link) throw Errors.ConnectionFailed();
  if (link === 'wifi') {
    yield* resetByCommand(own, 'v2', 'factory-reset');
    return;
  }
  yield* put(bluetoothActionCreators.writeCommand({ ...own, service: 'system', command: 'factory-reset' }));
  yield* awaitBluetooth(own, COMMAND_LIMIT_MS);
}

function* resetOven({ deviceId, useBTOnly }: Reset): SagaGenerator<void> {
  const oven = yield* select(deviceSelector, { deviceId });
  if (useBTOnly && oven?.is_bt_connected) yield* resetByWriting(deviceId);
  else yield* resetByCommand({ deviceId, requestId: getRequestId('v3') }, 'v3', 'system/factory-reset');
}

/**
 * Resets an appliance. The caller then removes it from the account, so this must never report the outcome of an earlier
 * reset.
 */
export function* factoryReset({ payload }: ReturnType<typeof actions.factoryReset>) {
  const { deviceId } = payload;
  try {
    const modelNumber = yield* select(modelNumberSelector, { deviceId });
    if (smartCookerTypes.includes(modelNumber)) yield* resetCooker(payload);
    else if (thermometerTypes.includes(modelNumber)) yield* resetHub(payload);
    else if (smartToafTypes.includes(modelNumber)) yield* resetOven(payload);
    // A dehydrator can't be reset remotely.
    else throw failure();
    yield* put(withMeta(actions.factoryResetSuccess(true), { deviceId }));
  } catch (error) {
    workerLog.error('saga factoryReset error:', error);
    yield* put(withMeta(actions.factoryResetFailed(getPromiseError(error)), { deviceId }));
  }
}
