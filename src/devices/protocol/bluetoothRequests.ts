import { all, delay, fork, join, put, race, type SagaGenerator, select, spawn, take } from 'typed-redux-saga';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { BleCommandResponse, BleOperation, BleRequest, BleRequestResult } from '@/state/bluetooth/types';
import { isBtConnectedSelector } from '@/state/device/selectors';
import { BT_COMMAND_RESPONSES } from './codecs/updateNames';
import { awaitOutcome, LINK_LIMIT_MS } from './commandOutcome';
import { getRequestId } from './requestId';
import type { Fields, RequestId } from './types';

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

interface NotificationCommands {
  deviceId: string;
  /** Of the first command; the others get ids of their own. */
  requestId: RequestId;
  command: string;
  sessionId: RequestId;
  notifications: Fields[];
}

interface RuleCommand {
  deviceId: string;
  command: string;
  sessionId: RequestId;
  rule: Fields;
}

/** Alert rules that may not have reached their hub. */
const lostRules = new Set<RuleCommand>();

/** Hands over the rules of one kind that may be missing on a hub, now that it says which it has. */
export function takeLostRules({ sessionId, command }: Pick<RuleCommand, 'sessionId' | 'command'>): Fields[] {
  const own = [...lostRules].filter((lost) => lost.sessionId === sessionId && lost.command === command);
  for (const lost of own) lostRules.delete(lost);
  return own.map(({ rule }) => rule);
}

const LOST: unknown[] = [APP_ERROR.REQUEST_FAILED, APP_ERROR.REQUEST_TIMED_OUT];

/**
 * Without one of its alerts a roast burns, and nothing on the screen says so. When the link dropped on the way, the hub
 * is asked for its rules as soon as it is back; while it is there, it is asked at once.
 */
function* followRule(ruleCommand: RuleCommand, requestId: RequestId) {
  const { deviceId, command, sessionId } = ruleCommand;
  // The rules of a cook stand in one queue.
  const outcome = yield* awaitOutcome({ deviceId, requestId }, 10 * LINK_LIMIT_MS);
  if (outcome && !outcome.error) return;
  const error = getPromiseError(outcome?.error ?? Errors.RequestTimedOut());
  workerLog.error(`FAILED ${command}:`, error);
  sentryCaptureException({ error, tags: { functionName: 'writeCommandNotifications', command } });
  if (!LOST.includes(error.code)) return;
  lostRules.add(ruleCommand);
  if (!(yield* select(isBtConnectedSelector, { deviceId }))) return;
  const question = command.replace('set-notification', 'get-notification-ids');
  const values = [{ session_id: sessionId }];
  yield* put(
    bluetoothActionCreators.writeCommand({ deviceId, service: 'thermometer', command: question, values }),
  );
}

/** One command per alert rule: a frame has no room for a list of them. */
export function* writeCommandNotifications({
  deviceId,
  requestId,
  command,
  sessionId,
  notifications,
}: NotificationCommands): SagaGenerator<void> {
  for (const [index, notification] of notifications.entries()) {
    const own = { deviceId, requestId: index === 0 ? requestId : getRequestId() };
    yield* spawn(followRule, { deviceId, command, sessionId, rule: notification }, own.requestId);
    yield* put(
      bluetoothActionCreators.writeCommand({
        ...own,
        service: 'thermometer',
        command,
        values: [{ session_id: sessionId, ...notification }],
      }),
    );
  }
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
    return yield* race({ answer: take<Answer>(isAnswer), timeout: delay((place + 1) * TRY_TIMEOUT_MS) });
  });
  const more = batch.getRequestPayloadFn?.(update, index);
  yield* put(bluetoothActionCreators.request({ deviceId, request: requestType, update, requestId, ...more }));

  const { answer } = (yield* join(listening)) as { answer?: Answer };
  if (answer?.type === successActionType) {
    const { data } = answer.payload;
    const decided = onSuccessFn && (yield* onSuccessFn({ update, index, data, deviceId }));
    return { result: decided ?? { status: 'fulfilled', update, value: answer.payload }, mayRetry: false };
  }
  const value = answer
    ? (answer.payload.error ?? { message: Errors.RequestFailed.message, update })
    : { code: APP_ERROR.REQUEST_TIMED_OUT, message: 'Timeout', update };
  return { result: { status: 'rejected', update, value }, mayRetry: true };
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
