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
/**
 * How long a hub's answer is used for further requests, in ms. If several probes are started together, their hub is
 * therefore asked only once.
 */
const CACHE_MS = 10_000;

interface Own {
  deviceId: string;
  requestId: RequestId;
}

function* requestSessions({ deviceId, requestId }: Own): SagaGenerator<void> {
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

/** Waits for the hub's answer to a request. Ignores timeouts, because they belong to earlier attempts. */
const waitForResponse = (own: Own) =>
  takePayload(
    actions.requestNotify,
    ({ requestId, error }, action) =>
      requestId === own.requestId && isOwnOutcome(action, own) && !isTimeout(error),
  );

/** Returns the hub's cooks from its response. Over Bluetooth, the response is a list of all values that were read. */
function readSessions(data: unknown): unknown {
  if (!Array.isArray(data)) return isRecord(data) ? data.sessions : undefined;
  return (data as BleRequestResult[]).find(({ update }) => update === 'session_probe_list')?.value;
}

interface SessionsResponse {
  sessions: unknown;
  at: number;
}

/** Asks a hub for its cooks. Tries several times, and returns undefined if the hub doesn't respond. */
function* requestWithRetries(own: Own): SagaGenerator<SessionsResponse | undefined> {
  const link = yield* checkConnectivity(own);
  let waitMs: number = FIRST_WAIT_MS[link ?? 'bluetooth'];
  for (let attempt = 1; attempt <= ATTEMPTS; attempt++) {
    // Each attempt uses the current connection, because that may have changed.
    yield* requestSessions(own);
    const { answer } = yield* race({ answer: waitForResponse(own), timeout: delay(waitMs) });
    if (answer && !answer.error) return { sessions: readSessions(answer.data), at: Date.now() };
    workerLog.warn(`Retrying getLatestSessionData. Attempt ${attempt} of ${ATTEMPTS}, after ${waitMs} ms`);
    waitMs = Math.round(waitMs * GROWTH);
  }
  return undefined;
}

function isOfUse(question: Task<SessionsResponse | undefined>): boolean {
  const answer = question.result();
  return question.isRunning() || isRecent(answer?.at, CACHE_MS, Date.now());
}

const SESSION_CHANGES: readonly unknown[] = ['start-session', 'end-session', 'cancel-session'];

type Order = ReturnType<typeof wifiActionCreators.publish | typeof bluetoothActionCreators.writeCommand>;

const readOrder = ({ payload }: Order) => ('version' in payload ? payload.payload : payload);

const isSessionChange = (action: { type: string }): boolean =>
  (wifiActionCreators.publish.match(action) || bluetoothActionCreators.writeCommand.match(action)) &&
  SESSION_CHANGES.includes(readOrder(action).command);

/** Handles requests for the cooks that a hub is running. Uses the last answer if it is recent. */
export function* latestSessionsSaga() {
  /** The latest request to each hub, with the answer once that has arrived. */
  const requests = new Map<string, Task<SessionsResponse | undefined>>();

  yield* takeEvery(actions.getLatestSessionData, function* ({ payload }) {
    const { deviceId, requestId } = payload;
    let request = requests.get(deviceId);
    if (!request || !isOfUse(request)) {
      const own = { deviceId, requestId: requestId ?? getRequestId('v2') };
      request = yield* fork(requestWithRetries, own);
      requests.set(deviceId, request);
    }
    const answer = (yield* join(request)) as SessionsResponse | undefined;
    const timeout = Errors.RequestTimedOut({ message: APP_ERROR_MESSAGES.REQUEST_TIMED_OUT });
    const outcome = answer
      ? actions.getLatestSessionDataSuccess(answer.sessions)
      : actions.getLatestSessionDataFailed(timeout.promiseError);
    yield* put(withMeta(outcome, { deviceId, requestId }));
  });

  yield* takeEvery(isSessionChange, function* (action) {
    const { deviceId } = (action as Order).payload;
    const { requestId } = readOrder(action as Order);
    // Forget the last answer, because a cook is being started or ended. Do so again when the hub has finished that: an
    // answer that came in between is outdated, too.
    requests.delete(deviceId);
    if (requestId) yield* awaitOutcome({ deviceId, requestId: requestId as RequestId });
    requests.delete(deviceId);
  });
}
