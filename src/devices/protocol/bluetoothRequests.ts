import { all, delay, fork, join, put, race, type SagaGenerator, take } from 'typed-redux-saga';
import { APP_ERROR, Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { BleCommandResponse, BleOperation, BleRequest, BleRequestResult } from '@/state/bluetooth/types';
import { BT_COMMAND_RESPONSES } from './codecs/updateNames';
import { getRequestId } from './requestId';
import type { RequestId } from './types';

/** Waits without end for an appliance's answer to a command over Bluetooth, whether it did as told or not. */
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

const TRIES = 3;
const TRY_TIMEOUT_MS = 10_000;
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
  /** The names of the characteristics. */
  updates: string[];
  successActionType: string;
  failedActionType: string;
  /** More members for the request of one characteristic. */
  getRequestPayloadFn?: (update: string, index: number) => Partial<BleRequest> | undefined;
  /** May decide about the result. */
  onSuccessFn?: (success: Success) => SagaGenerator<BleRequestResult | undefined>;
}

interface Answer {
  type: string;
  payload: { requestId?: RequestId; data?: unknown; error?: unknown };
}

interface Try {
  result: BleRequestResult;
  mayRetry: boolean;
}

/** Asks once for one characteristic, behind as many others of the batch as `place` says. */
function* tryOnce(batch: Batch, index: number, place: number): SagaGenerator<Try> {
  const { deviceId, requestType, updates, successActionType, failedActionType, onSuccessFn } = batch;
  const update = updates[index] ?? '';
  const requestId = getRequestId();
  const isAnswer = ({ type, payload }: Partial<Answer>) =>
    (type === successActionType || type === failedActionType) && payload?.requestId === requestId;
  // Listens before the request is out: the answer may come at once.
  const listening = yield* fork(function* () {
    return yield* race({
      answer: take<Answer>(isAnswer),
      timeout: delay((place + 1) * TRY_TIMEOUT_MS),
      isPointless: takePayload(
        bluetoothActionCreators.disconnect,
        // What was to be written is still owed. All else is asked anew over the next link.
        (link) => requestType !== 'write' && link.deviceId === deviceId,
      ),
    });
  });
  const more = batch.getRequestPayloadFn?.(update, index);
  yield* put(bluetoothActionCreators.request({ deviceId, request: requestType, update, requestId, ...more }));

  const { answer, isPointless } = (yield* join(listening)) as { answer?: Answer; isPointless?: object };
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

/** Reads, writes or subscribes several characteristics, each up to three times. The results keep their order. */
export function* sendBleRequests(batch: Batch): SagaGenerator<BleRequestResult[]> {
  const { deviceId, requestType, updates } = batch;
  const results: BleRequestResult[] = [];
  let pending = updates.map((_, index) => index);
  try {
    for (let pass = 1; pending.length > 0; pass++) {
      const tries = yield* all(pending.map((index, place) => tryOnce(batch, index, place)));
      const failed: number[] = [];
      for (const [place, index] of pending.entries()) {
        const { result, mayRetry } = tries[place] as Try;
        results[index] = result;
        if (mayRetry && pass < TRIES) failed.push(index);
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
