import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { convertFromHex, convertToHex } from '@/devices/protocol/codecs/characteristicValues';
import { bluetooth } from '@/platform/bluetooth';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleOperation, BleRequest } from '@/state/bluetooth/types';
import { type BleRequestTarget, getRequestPayload } from './requestTarget';

/**
 * Time limit for one operation, so that a phone that never responds doesn't block the queue. It is long enough for the
 * user to answer a pairing request.
 */
const OPERATION_LIMIT_MS = 45_000;
/** If a timer fires this much too late, the app was asleep. */
const SLEPT_MS = 5000;
/** Additional time for the phone's results after the app wakes, because timers fire before the results arrive. */
const WAKING_MS = 5000;

/**
 * Waits for the time limit. If the app was asleep meanwhile, waits a little longer, because the phone may just be
 * delivering the result.
 */
function* waitAwake(limitMs: number) {
  const deadline = Date.now() + limitMs;
  yield* delay(limitMs);
  if (Date.now() - deadline > SLEPT_MS) yield* delay(WAKING_MS);
  return true;
}

export function* runBluetoothOperation<Value>(
  operation: () => Promise<Value>,
  limitMs = OPERATION_LIMIT_MS,
): SagaGenerator<Value> {
  const { answer, isLate } = yield* race({
    answer: call(async () => ({ value: await operation() })),
    isLate: call(waitAwake, limitMs),
  });
  if (isLate || !answer) throw Errors.RequestTimedOut();
  return answer.value;
}

const SERVICE_ATTEMPTS = 3;
const SERVICE_PAUSE_MS = 500;

/**
 * Peripherals whose services the phone has already found. Each batch of requests needs the services, and finding them
 * takes long.
 */
const known = new Set<string>();

/** Call this for each new connection, because the phone must then find the services again. */
export function forgetServices(peripheralId: string): void {
  known.delete(peripheralId);
}

/** Finds the peripheral's services. The phone can't use its characteristics before that. */
function* retrieveServicesRequest(request: BleRequest) {
  const { peripheralId } = yield* getRequestPayload(request);
  let failure: unknown;
  for (let attempt = 1; attempt <= SERVICE_ATTEMPTS; attempt += 1) {
    try {
      const services = yield* runBluetoothOperation(() => bluetooth.retrieveServices(peripheralId));
      if (services.length > 0) {
        known.add(peripheralId);
        return;
      }
      failure = new Error(`No services found for peripheral ${peripheralId}`);
    } catch (error) {
      failure = error;
    }
    if (attempt < SERVICE_ATTEMPTS) yield* delay(SERVICE_PAUSE_MS);
  }
  throw failure ?? new Error('Failed to retrieve services');
}

const failure = (message: string) => Errors.RequestFailed({ code: APP_ERROR.REQUEST_FAILED, message });

function checkAddress(target: BleRequestTarget): BleRequestTarget {
  if (target.serviceUUID && target.characteristicUUID) return target;
  throw failure('Service or Characteristic UUID is not defined');
}

function* read(request: BleRequest) {
  const target = checkAddress(yield* getRequestPayload(request));
  return convertFromHex(yield* runBluetoothOperation(() => bluetooth.read(target)), target.dataType);
}

function* write(request: BleRequest) {
  const target = yield* getRequestPayload(request);
  const bytes = convertToHex({ data: request.value, type: target.dataType });
  yield* runBluetoothOperation(() => bluetooth.write(checkAddress(target), bytes));
}

function* writeCommand(request: BleRequest) {
  const target = yield* getRequestPayload(request);
  if (!target.nameToAttribute) throw failure('nameToAttribute is not defined');
  const { dataType, commandType, nameToAttribute, requestId } = checkAddress(target);
  const bytes = convertToHex({
    data: request.value,
    type: dataType,
    commandType,
    nameToAttribute,
    requestId: Number(requestId),
  });
  yield* runBluetoothOperation(() => bluetooth.write(target, bytes));
}

function* startNotification(request: BleRequest) {
  const target = checkAddress(yield* getRequestPayload(request));
  yield* runBluetoothOperation(() => bluetooth.startNotification(target));
}

function* stopNotification(request: BleRequest) {
  const target = checkAddress(yield* getRequestPayload(request));
  yield* runBluetoothOperation(() => bluetooth.stopNotification(target));
}

type Reporting = Exclude<BleOperation, 'retrieveServices'>;

const operations: Record<Reporting, (request: BleRequest) => SagaGenerator<unknown>> = {
  read,
  write,
  writeCommand,
  startNotification,
  stopNotification,
};

/** Returns the action that reports the outcome of a request. Callers recognise their outcome by the request's ID. */
function getOutcome(request: BleRequest, { data, error }: { data?: unknown; error?: unknown }) {
  const { deviceId = '', requestId = '' } = request;
  const failed = error === undefined ? undefined : { requestId, error: getPromiseError(error) };
  switch (request.request as Reporting) {
    case 'read':
      return failed ? actions.readRequestFailed(failed) : actions.readRequestSuccess({ requestId, data });
    case 'write':
      return failed ? actions.writeRequestFailed(failed) : actions.writeRequestSuccess({ requestId });
    case 'startNotification':
      return failed
        ? actions.startNotificationRequestFailed(failed)
        : actions.startNotificationRequestSuccess({ requestId });
    case 'stopNotification':
      return failed
        ? actions.stopNotificationRequestFailed(failed)
        : actions.stopNotificationRequestSuccess({ requestId });
    case 'writeCommand':
      return withMeta(
        failed ? actions.writeCommandRequestFailed(failed.error) : actions.writeCommandRequestSuccess(),
        { deviceId, requestId },
      );
  }
}

/** Ends a request that needs no Bluetooth operation. Returns whether this was such a request. */
export function* completeWithoutOperation(request: BleRequest): SagaGenerator<boolean> {
  if (request.request === 'retrieveServices') {
    return known.has((yield* getRequestPayload(request)).peripheralId);
  }
  // End the request if its caller has stopped waiting: the caller may already have reported a failure. After a night in
  // the background there are hundreds of such requests.
  const isExpired = request.expiresAt !== undefined && Date.now() > request.expiresAt;
  if (isExpired) yield* put(getOutcome(request, { error: Errors.RequestTimedOut() }));
  return isExpired;
}

/** Runs one request and reports its outcome. Doesn't wait for the appliance's response to a command. */
export function* handleBleRequest(request: BleRequest): SagaGenerator<void> {
  if (request.request === 'retrieveServices') return yield* retrieveServicesRequest(request);
  const operation = operations[request.request];
  if (!operation) throw new Error(`There is no Bluetooth operation "${request.request}"`);
  let outcome: { data?: unknown; error?: unknown };
  try {
    outcome = { data: yield* operation(request) };
  } catch (error) {
    workerLog.warn(`Bluetooth ${request.request} of ${request.update} failed:`, error);
    // The known services may be outdated. Find them again for the next request.
    forgetServices((yield* getRequestPayload(request)).peripheralId);
    outcome = { error: error ?? Errors.RequestFailed };
  }
  yield* put(getOutcome(request, outcome));
}
