import { all, delay, fork, join, put, race, type SagaGenerator, take } from 'typed-redux-saga';
import { APP_ERROR, Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { BleCommandResponse, BleOperation, BleRequest, BleRequestResult } from '@/state/bluetooth/types';
import { BT_COMMAND_RESPONSES } from './codecs/updateNames';
import { getRequestId } from './requestId';
import type { RequestId } from './types';

/**
 * Waits without a time limit for an appliance's response to a command over Bluetooth. The response may be a refusal.
 */
export function* waitForBluetoothCommandResponse({
  deviceId,
  requestId,
}: {
  deviceId: string;
  requestId: RequestId;
}): SagaGenerator<BleCommandResponse | undefined> {
  const { commandResponse } = yield* takePayload(
    bluetoothActionCreators.notify,
    (value) =>
      value.deviceId === deviceId &&
      BT_COMMAND_RESPONSES.includes(value.update) &&
      value.commandResponse?.requestId === requestId,
  );
  return commandResponse;
}

const MAX_ATTEMPTS = 3;
const ATTEMPT_TIMEOUT_MS = 10_000;
const PAUSE_MS = 500;

interface Success {
  update: string;
  index: number;
  data: unknown;
  deviceId: string;
}

interface Batch {
  deviceId: string;
  requestType: BleOperation;
  /** Names of the characteristics that the requests are for. */
  updates: string[];
  successActionType: string;
  failedActionType: string;
  /** Returns additional fields for the request of one characteristic. */
  getRequestPayloadFn?: (update: string, index: number) => Partial<BleRequest> | undefined;
  /** Called after a successful request. May return another result, which replaces the original one. */
  onSuccessFn?: (success: Success) => SagaGenerator<BleRequestResult | undefined>;
}

interface ResultAction {
  type: string;
  payload: { requestId?: RequestId; data?: unknown; error?: unknown };
}

interface Attempt {
  result: BleRequestResult;
  mayRetry: boolean;
}

/**
 * Sends the request for one of the `updates`, which `index` selects. `place` is the request's position among those that
 * are sent together: the time limit is longer for later ones.
 */
function* sendRequest(batch: Batch, index: number, place: number): SagaGenerator<Attempt> {
  const { deviceId, requestType, updates, successActionType, failedActionType, onSuccessFn } = batch;
  const update = updates[index] ?? '';
  const requestId = getRequestId();
  const isResult = ({ type, payload }: Partial<ResultAction>) =>
    (type === successActionType || type === failedActionType) && payload?.requestId === requestId;
  // Start listening before the request is sent, because the response may arrive at once.
  const listening = yield* fork(function* () {
    return yield* race({
      answer: take<ResultAction>(isResult),
      timeout: delay((place + 1) * ATTEMPT_TIMEOUT_MS),
      isPointless: takePayload(
        bluetoothActionCreators.disconnect,
        // Stop waiting if the appliance is disconnected, except for writes, which are repeated. Everything else is
        // requested again when the appliance reconnects.
        (link) => requestType !== 'write' && link.deviceId === deviceId,
      ),
    });
  });
  const more = batch.getRequestPayloadFn?.(update, index);
  yield* put(bluetoothActionCreators.request({ deviceId, request: requestType, update, requestId, ...more }));

  const { answer, isPointless } = (yield* join(listening)) as { answer?: ResultAction; isPointless?: object };
  if (answer?.type === successActionType) {
    const { data } = answer.payload;
    const decided = onSuccessFn && (yield* onSuccessFn({ update, index, data, deviceId }));
    return { result: decided ?? { status: 'fulfilled', update, value: answer.payload }, mayRetry: false };
  }
  const value = answer
    ? (answer.payload.error ?? { message: Errors.RequestFailed.message, update })
    : { code: APP_ERROR.REQUEST_TIMED_OUT, message: 'Timeout', update };
  return { result: { status: 'rejected', update, value }, mayRetry: !isPointless };
}

/**
 * Reads, writes or subscribes to several characteristics, with up to three tries each. Returns the results in the order
 * of `updates`.
 */
export function* sendBleRequests(batch: Batch): SagaGenerator<BleRequestResult[]> {
  const { deviceId, requestType, updates } = batch;
  const results: BleRequestResult[] = [];
  let pending = updates.map((_, index) => index);
  try {
    for (let attempt = 1; pending.length > 0; attempt++) {
      const attempts = yield* all(pending.map((index, place) => sendRequest(batch, index, place)));
      const failed: number[] = [];
      for (const [place, index] of pending.entries()) {
        const { result, mayRetry } = attempts[place] as Attempt;
        results[index] = result;
        if (mayRetry && attempt < MAX_ATTEMPTS) failed.push(index);
      }
      pending = failed;
      if (pending.length === 0) break;
      workerLog.info(`Retrying ${pending.length} failed ${requestType} requests for device ${deviceId}`);
      yield* delay(PAUSE_MS);
    }
  } catch (error) {
    workerLog.error(`sendBleRequests error for ${requestType}:`, error);
    throw error;
  }
  return results;
}
