import { call, delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { convertFromHex, convertToHex } from '@/devices/protocol/codecs/characteristicValues';
import { bluetooth } from '@/platform/bluetooth';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleOperation, BleRequest } from '@/state/bluetooth/types';
import { type BleRequestTarget, getRequestPayload } from './requestTarget';

/** Longer than a person needs for a pairing question. A phone that never answers must not hold the queue for ever. */
const OPERATION_LIMIT_MS = 45_000;
/** A clock that rings so late was asleep with the app. */
const SLEPT_MS = 5000;
/** What the phone has done meanwhile is told after the clocks have rung. */
const WAKING_MS = 5000;

/** A phone sends the app to sleep while it waits, and wakes it with the answer: that one is not late. */
function* waitAwake(limitMs: number) {
  const due = Date.now() + limitMs;
  yield* delay(limitMs);
  if (Date.now() - due > SLEPT_MS) yield* delay(WAKING_MS);
  return true;
}

/** One operation of the phone's Bluetooth. */
export function* askCentral<Value>(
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

const SERVICE_TRIES = 3;
const SERVICE_PAUSE_MS = 500;

/** The peripherals whose services the phone knows. Every batch asks for them, and finding them takes long. */
const known = new Set<string>();

/** A new connection knows nothing yet. */
export function forgetServices(peripheralId: string): void {
  known.delete(peripheralId);
}

/** Characteristics can be used only after this. */
function* retrieveServicesRequest(request: BleRequest) {
  const { peripheralId } = yield* getRequestPayload(request);
  let failure: unknown;
  for (let attempt = 1; attempt <= SERVICE_TRIES; attempt += 1) {
    try {
      const services = yield* askCentral(() => bluetooth.retrieveServices(peripheralId));
      if (services.length > 0) {
        known.add(peripheralId);
        return;
      }
      failure = new Error(`No services found for peripheral ${peripheralId}`);
    } catch (error) {
      failure = error;
    }
    if (attempt < SERVICE_TRIES) yield* delay(SERVICE_PAUSE_MS);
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
  return convertFromHex(yield* askCentral(() => bluetooth.read(target)), target.dataType);
}

function* write(request: BleRequest) {
  const target = yield* getRequestPayload(request);
  const bytes = convertToHex({ data: request.value, type: target.dataType });
  yield* askCentral(() => bluetooth.write(checkAddress(target), bytes));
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
  yield* askCentral(() => bluetooth.write(target, bytes));
}

function* startNotification(request: BleRequest) {
  const target = checkAddress(yield* getRequestPayload(request));
  yield* askCentral(() => bluetooth.startNotification(target));
}

function* stopNotification(request: BleRequest) {
  const target = checkAddress(yield* getRequestPayload(request));
  yield* askCentral(() => bluetooth.stopNotification(target));
}

type Reporting = Exclude<BleOperation, 'retrieveServices'>;

const operations: Record<Reporting, (request: BleRequest) => SagaGenerator<unknown>> = {
  read,
  write,
  writeCommand,
  startNotification,
  stopNotification,
};

/** Those who wait know their outcome by the request's id. */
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

/** Ends a request that has nothing to do for the radio. Gives whether it was one. */
export function* settle(request: BleRequest): SagaGenerator<boolean> {
  if (request.request === 'retrieveServices') {
    return known.has((yield* getRequestPayload(request)).peripheralId);
  }
  // A caller that has waited too long has given up, and may have told the person. A night in a pocket leaves hundreds of such requests.
  const isExpired = request.expiresAt !== undefined && Date.now() > request.expiresAt;
  if (isExpired) yield* put(getOutcome(request, { error: Errors.RequestTimedOut() }));
  return isExpired;
}

/** Runs one request and says how it ended. It doesn't wait for what the appliance answers to a command. */
export function* handleBleRequest(request: BleRequest): SagaGenerator<void> {
  if (request.request === 'retrieveServices') return yield* retrieveServicesRequest(request);
  const operation = operations[request.request];
  if (!operation) throw new Error(`There is no Bluetooth operation "${request.request}"`);
  let outcome: { data?: unknown; error?: unknown };
  try {
    outcome = { data: yield* operation(request) };
  } catch (error) {
    workerLog.warn(`Bluetooth ${request.request} of ${request.update} failed:`, error);
    // It may be the services that are no longer those the phone knows.
    forgetServices((yield* getRequestPayload(request)).peripheralId);
    outcome = { error: error ?? Errors.RequestFailed };
  }
  yield* put(getOutcome(request, outcome));
}
