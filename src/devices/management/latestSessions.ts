import type { Task } from 'redux-saga';
import { delay, fork, join, put, race, type SagaGenerator, takeEvery } from 'typed-redux-saga';
import { APP_ERROR, APP_ERROR_MESSAGES, Errors, isErrorWithCode } from '@/base/errors';
import { isRecord } from '@/base/isRecord';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { awaitOutcome } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { getRequestId } from '@/devices/protocol/requestId';
import type { RequestId } from '@/devices/protocol/types';
import { isOwnOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { BleRequestResult } from '@/state/bluetooth/types';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { wifiActionCreators } from '@/state/wifi/actions';

const ATTEMPTS = 5;
const FIRST_WAIT_MS = { wifi: 750, bluetooth: 1500 } as const;
const GROWTH = 1.5;
/** So that several probes started together ask their hub once. */
const KEPT_MS = 10_000;

interface Own {
  deviceId: string;
  requestId: RequestId;
}

function* ask({ deviceId, requestId }: Own): SagaGenerator<void> {
  const link = yield* checkConnectivity({ deviceId });
  if (link === 'wifi') {
    const payload = { requestId, command: 'get-state/sessions' };
    yield* put(wifiActionCreators.publish({ deviceId, payload, version: 'v2' }));
  } else if (link) {
    const updates = ['session_probe_list'];
    yield* put(bluetoothActionCreators.read({ deviceId, updates, requestId, skipUpdate: true }));
  }
}

const isTimeout = (error: unknown) => isErrorWithCode(error) && error.code === APP_ERROR.REQUEST_TIMED_OUT;

/** The link gives up each attempt when the next one has long begun: that says nothing about the next. */
const waitForAnswer = (own: Own) =>
  takePayload(
    actions.requestNotify,
    ({ requestId, error }, action) =>
      requestId === own.requestId && isOwnOutcome(action, own) && !isTimeout(error),
  );

/** Over Bluetooth the answer lists what was read. */
function readSessions(data: unknown): unknown {
  if (!Array.isArray(data)) return isRecord(data) ? data.sessions : undefined;
  return (data as BleRequestResult[]).find(({ update }) => update === 'session_probe_list')?.value;
}

interface Answer {
  sessions: unknown;
  at: number;
}

/** Nothing when the hub doesn't answer. */
function* askPatiently(own: Own): SagaGenerator<Answer | undefined> {
  const link = yield* checkConnectivity(own);
  let waitMs: number = FIRST_WAIT_MS[link ?? 'bluetooth'];
  for (let attempt = 1; attempt <= ATTEMPTS; attempt++) {
    // By the way that is open now: the hub may have changed its link since.
    yield* ask(own);
    const { answer } = yield* race({ answer: waitForAnswer(own), timeout: delay(waitMs) });
    if (answer && !answer.error) return { sessions: readSessions(answer.data), at: Date.now() };
    workerLog.warn(`Retrying getLatestSessionData. Attempt ${attempt} of ${ATTEMPTS}, after ${waitMs} ms`);
    waitMs = Math.round(waitMs * GROWTH);
  }
  return undefined;
}

function isOfUse(question: Task<Answer | undefined>): boolean {
  const answer = question.result();
  return question.isRunning() || isRecent(answer?.at, KEPT_MS, Date.now());
}

const SESSION_CHANGES: readonly unknown[] = ['start-session', 'end-session', 'cancel-session'];

type Order = ReturnType<typeof wifiActionCreators.publish | typeof bluetoothActionCreators.writeCommand>;

const readOrder = ({ payload }: Order) => ('version' in payload ? payload.payload : payload);

const isSessionChange = (action: { type: string }): boolean =>
  (wifiActionCreators.publish.match(action) || bluetoothActionCreators.writeCommand.match(action)) &&
  SESSION_CHANGES.includes(readOrder(action).command);

/** Knows which cooks each hub runs, or asks it. */
export function* latestSessionsSaga() {
  /** The latest question to each hub, with its answer when that has come. */
  const questions = new Map<string, Task<Answer | undefined>>();

  yield* takeEvery(actions.getLatestSessionData, function* ({ payload }) {
    const { deviceId, requestId } = payload;
    let question = questions.get(deviceId);
    if (!question || !isOfUse(question)) {
      const own = { deviceId, requestId: requestId ?? getRequestId('v2') };
      question = yield* fork(askPatiently, own);
      questions.set(deviceId, question);
    }
    const answer = (yield* join(question)) as Answer | undefined;
    const timeout = Errors.RequestTimedOut({ message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT });
    const outcome = answer
      ? actions.getLatestSessionDataSuccess(answer.sessions)
      : actions.getLatestSessionDataFailed(timeout.promiseError);
    yield* put(withMeta(outcome, { deviceId, requestId }));
  });

  yield* takeEvery(isSessionChange, function* (action) {
    const { deviceId } = (action as Order).payload;
    const { requestId } = readOrder(action as Order);
    // Also an answer on its way may tell of the time before, and one that comes while the hub is at it.
    questions.delete(deviceId);
    if (requestId) yield* awaitOutcome({ deviceId, requestId: requestId as RequestId });
    questions.delete(deviceId);
  });
}
