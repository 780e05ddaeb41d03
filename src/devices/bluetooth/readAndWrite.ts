/*
 * Reads and writes values of an appliance and keeps the two records of it in step. Both sagas ask
 * for the services, pass their updates to `sendBleRequests`, and store each value in its success
 * callback. They then report twice: with a success or failure action of their own, and through
 * `commandRequestPromise` under the request's id, where a caller finds the outcome. A single
 * failed update turns that outcome into an error, but doesn't undo values that are already stored.
 */
import { put, type SagaGenerator } from 'typed-redux-saga';
import { Errors, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { sendBleRequests } from '@/devices/protocol/bluetoothRequests';
import { processBtSendData } from '@/devices/protocol/codecs/characteristicValues';
import { processBtReceiveData } from '@/devices/protocol/codecs/receivedValues';
import { BT_UPDATE_BLACKLIST, BT_UPDATE_PROBE_LIST } from '@/devices/protocol/codecs/updateNames';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleRequestResult } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import { handleUpdateProbes } from './probeLists';

/** Error with the exact reason for analytics. The user only sees a general message. */
export interface AnalyticsError extends PromiseError {
  analyticsFailureMessage?: string;
}

const readFailure = Errors.RequestFailed({
  message: 'Failed to process your read request',
  translationKey: 'errors:bluetooth.failedToProcessReadRequest',
}).promiseError;

const writeFailure = Errors.RequestFailed({
  message: 'Failed to process your write request',
  translationKey: 'errors:bluetooth.failedToProcessWriteRequest',
}).promiseError;

/**
 * Rejections needn't be `Error` objects: the string 'Error writing' has no `message` and is used
 * as it is.
 */
const messageOf = (error: unknown) => (error as Partial<Error> | undefined)?.message ?? String(error);

/** Stores a value in the appliance's Bluetooth record and in the app's record. */
function* storeValue(deviceId: string, update: string, value: unknown) {
  // The value is converted once, before either dispatch. If the conversion throws, both records
  // stay unchanged.
  const change = { deviceId, device: processBtReceiveData(update, value) };
  yield* put(actions.updateDevice(change));
  yield* put(deviceActionCreators.updateDevice(change));
}

/** Runs `store` for a received value. If `store` fails, the value counts as not received. */
function* storeReceivedValue(update: string, value: unknown, store: () => SagaGenerator<void>) {
  try {
    yield* store();
    return { status: 'fulfilled', update, value } satisfies BleRequestResult;
  } catch (error) {
    // The error becomes part of the result instead of being thrown, so one value that can't be
    // stored doesn't end the whole request.
    workerLog.error(`A value of ${update} can't be stored:`, error);
    return { status: 'rejected', update, value: error } satisfies BleRequestResult;
  }
}

/**
 * Reads the updates and stores what arrives. Without a `requestId` from the caller, a new one is
 * made, so the outcome always has a key.
 */
export function* read({ payload }: ReturnType<typeof actions.read>): SagaGenerator<void> {
  const { deviceId, updates = [], requestId = getRequestId(), skipUpdate } = payload;
  const ids = { deviceId, requestId };
  try {
    yield* put(actions.request({ deviceId, request: 'retrieveServices' }));
    const results = yield* sendBleRequests({
      deviceId,
      requestType: 'read',
      updates,
      successActionType: actions.readRequestSuccess.type,
      failedActionType: actions.readRequestFailed.type,
      onSuccessFn: ({ update, data }) =>
        storeReceivedValue(update, data, function* () {
          // Nothing is stored, but the result still counts as fulfilled and carries the data to
          // the caller.
          if (skipUpdate) return;
          // Lists of probes get their special treatment in addition to being stored.
          // `handleUpdateProbes` catches its own errors, so the list is stored even if that
          // treatment fails.
          if (BT_UPDATE_PROBE_LIST.includes(update)) {
            yield* handleUpdateProbes({ deviceId, update, values: data });
          }
          yield* storeValue(deviceId, update, data);
        }),
    });
    // This is dispatched even if some updates were rejected. The status in each result tells them
    // apart.
    yield* put(withMeta(actions.readSuccess(results), ids));
    const rejected = results.filter(({ status }) => status === 'rejected');
    // A rejected volume with the message 'Busy' gives 'Busy update:volume'.
    const reasons = rejected.map(({ update, value }) => `${messageOf(value)} update:${update}`);
    const error: AnalyticsError = {
      ...readFailure,
      analyticsFailureMessage: `Failed to read request: ${reasons.join(', ')}`,
    };
    // The outcome has either `error` or `data`, never both. With a rejection, the values that did
    // arrive are missing from it, although they may be in the records.
    yield* commandRequestPromise({ ...ids, ...(rejected.length > 0 ? { error } : { data: results }) });
  } catch (caught) {
    workerLog.error('Bluetooth read error:', caught);
    yield* put(withMeta(actions.readFailed(readFailure), ids));
    // The exception doesn't tell which update it belongs to, so the message names all of them.
    const names = updates.map((update) => `update:${update}`).join(', ');
    const error: AnalyticsError = {
      ...readFailure,
      analyticsFailureMessage: `Error: ${messageOf(caught)}. Failed to read request: ${names}`,
    };
    yield* commandRequestPromise({ ...ids, error });
  }
}

/** Values that contain passwords, names or keys of users. They must not appear in error messages. */
const PRIVATE_UPDATES = [
  'set_wifi_network',
  'remove_credential',
  'device_name',
  'user_name',
  'user_id',
  'cognito_id',
  'notification_key',
];

/**
 * Describes a write for an error message, for example 'update:volume value:60'. Private updates
 * are described by name alone. Objects are written as JSON, because a template would turn them
 * into '[object Object]'.
 */
function describeWrite(update: string, value: unknown): string {
  if (PRIVATE_UPDATES.includes(update)) return `update:${update}`;
  return `update:${update} value:${typeof value === 'object' ? JSON.stringify(value) : value}`;
}

/**
 * Writes `values[index]` for `updates[index]`, so both lists must have the same order. An update
 * without a value is converted from `undefined`.
 */
export function* write({ payload }: ReturnType<typeof actions.write>): SagaGenerator<void> {
  const { deviceId, updates = [], values = [], requestId = getRequestId() } = payload;
  const ids = { deviceId, requestId };
  try {
    yield* commandRequestPromise({ ...ids, loading: true });
    yield* put(actions.request({ deviceId, request: 'retrieveServices' }));
    // All values are converted before the first one is sent. If a conversion throws, the request
    // fails as a whole and nothing is written.
    const converted = updates.map((update, index) => processBtSendData(update, values[index]));
    const results = yield* sendBleRequests({
      deviceId,
      requestType: 'write',
      updates,
      successActionType: actions.writeRequestSuccess.type,
      failedActionType: actions.writeRequestFailed.type,
      getRequestPayloadFn: (_update, index) => ({ value: converted[index] }),
      // `data` is the answer to the write, and goes into the result. The records get the converted
      // value instead, which `storeValue` decodes in the same way as a received one.
      onSuccessFn: ({ update, index, data }) =>
        storeReceivedValue(update, data, function* () {
          // Store the written value as the appliance's current one, unless it was a command.
          if (!BT_UPDATE_BLACKLIST.includes(update)) yield* storeValue(deviceId, update, converted[index]);
        }),
    });
    yield* put(withMeta(actions.writeSuccess(results), ids));
    // The index leads from a result back to its original value, so the results must be in the
    // order of the updates. Fulfilled results give an empty list, which `flatMap` drops.
    const reasons = results.flatMap(({ status, update, value }, index) =>
      status === 'rejected' ? `${messageOf(value)} ${describeWrite(update, values[index])}` : [],
    );
    const error: AnalyticsError = {
      ...writeFailure,
      analyticsFailureMessage: `Failed to write request: ${reasons.join(', ')}`,
    };
    yield* commandRequestPromise({ ...ids, ...(reasons.length > 0 ? { error } : { data: results }) });
  } catch (caught) {
    workerLog.error('Bluetooth write error:', caught);
    yield* put(withMeta(actions.writeFailed(writeFailure), ids));
    // Every update is listed, including those that may have been written before the exception.
    const writes = updates.map((update, index) => describeWrite(update, values[index])).join(', ');
    const error: AnalyticsError = {
      ...writeFailure,
      analyticsFailureMessage: `Error: ${messageOf(caught)}. Failed to write request: ${writes}`,
    };
    yield* commandRequestPromise({ ...ids, error });
  }
}
