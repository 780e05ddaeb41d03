import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { keepClientAlive } from '@/devices/iot/ping';
import { awaitOutcome, ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { waitForV1CommandResponse } from '@/devices/protocol/cookerProtocol';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { takeOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceSelector, isBtConnectedSelector, modelNumberSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { isHeard } from './wifiCheck';

/** How long an appliance may take to confirm what was written over Bluetooth, in ms. */
const WRITE_WAIT = 5000;
/** By then a command has gone out or was refused: the link renews itself once for it. In ms. */
const PUBLICATION_WAIT = 10_000;

const failure = () =>
  Errors.RequestFailed({
    message: 'Failed to factoryReset',
    translationKey: 'errors:device.failedToFactoryReset',
  });
/** Also what is said when something breaks on the way. */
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

/** Ends when a command couldn't be sent to the cloud. */
const waitForRefusal = (own: Own) =>
  takePayload(
    wifiActionCreators.publishFailed,
    ({ deviceId, requestId }) => deviceId === own.deviceId && requestId === own.requestId,
  );

/** How a command has ended; nothing when nobody has said so. */
type Outcome = { error?: unknown } | undefined;

/** Without a word, an appliance may still have the account and the Wi-Fi in it. */
function demand(outcome: Outcome): void {
  if (!outcome || outcome.error) throw outcome?.error ?? timeout();
}

const isSilence = (outcome: Outcome) =>
  !outcome || (outcome.error && getPromiseError(outcome.error).code === APP_ERROR.REQUEST_TIMED_OUT);

/** One silence proves nothing: an answer gets lost. */
function* answers(deviceId: string): SagaGenerator<boolean> {
  return (yield* isHeard(deviceId)) || (yield* isHeard(deviceId));
}

/**
 * Throws why the appliance isn't reset. It forgets its Wi-Fi with all the rest, often before anybody has heard that it has
 * understood. Its silence says so only where it was heard just before, and while this phone still hears the cloud: else it may
 * have no power, or cook on.
 */
function* resetOverCloud(own: Own, send: () => SagaGenerator<Outcome>): SagaGenerator<void> {
  const { deviceId } = own;
  if (!(yield* answers(deviceId))) throw resetFailure;
  const { outcome, refusal } = yield* race({ outcome: send(), refusal: waitForRefusal(own) });
  if (refusal) throw failure();
  if (!isSilence(outcome)) demand(outcome);
  else if ((yield* answers(deviceId)) || !(yield* keepClientAlive({ retryNumber: 2 }))) throw failure();
}

const resetByCommand = (own: Own, version: 'v2' | 'v3', command: string) =>
  resetOverCloud(own, function* () {
    const { deviceId, requestId } = own;
    yield* put(wifiActionCreators.publish({ deviceId, payload: { requestId, command }, version }));
    return yield* awaitOutcome(own);
  });

/** Whether an appliance that phones can hear says that it is nobody's. */
function* isNew(deviceId: string): SagaGenerator<boolean> {
  yield* put(bluetoothActionCreators.scanForDevice({ deviceId }));
  const { scanForDeviceSuccess, scanForDeviceFailed } = bluetoothActionCreators;
  const search = yield* takeOutcome(scanForDeviceSuccess, scanForDeviceFailed, { deviceId });
  return search.succeeded && search.payload.peripheral.advertisingData?.registered === 0;
}

function* awaitBluetooth(own: Own, limitMs: number): SagaGenerator<void> {
  const outcome = yield* awaitOutcome(own, limitMs);
  // The answer may be lost with the link, which ends with the reset.
  const isCutOff = Boolean(!outcome || outcome.error) && !(yield* select(isBtConnectedSelector, own));
  if (!(isCutOff && (yield* isNew(own.deviceId)))) demand(outcome);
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
  yield* awaitBluetooth(own, ORDER_LIMIT_MS);
}

function* resetOven({ deviceId, useBTOnly }: Reset): SagaGenerator<void> {
  const oven = yield* select(deviceSelector, { deviceId });
  if (useBTOnly && oven?.is_bt_connected) yield* resetByWriting(deviceId);
  else yield* resetByCommand({ deviceId, requestId: getRequestId('v3') }, 'v3', 'system/factory-reset');
}

/** The caller takes the appliance off the account next: it must be its own reset that has succeeded. */
export function* factoryReset({ payload }: ReturnType<typeof actions.factoryReset>) {
  const { deviceId } = payload;
  try {
    const modelNumber = yield* select(modelNumberSelector, { deviceId });
    if (smartCookerTypes.includes(modelNumber)) yield* resetCooker(payload);
    else if (thermometerTypes.includes(modelNumber)) yield* resetHub(payload);
    else if (smartToafTypes.includes(modelNumber)) yield* resetOven(payload);
    // A dehydrator can't be reset from afar.
    else throw failure();
    yield* put(withMeta(actions.factoryResetSuccess(true), { deviceId }));
  } catch (error) {
    workerLog.error('saga factoryReset error:', error);
    yield* put(withMeta(actions.factoryResetFailed(getPromiseError(error)), { deviceId }));
  }
}
