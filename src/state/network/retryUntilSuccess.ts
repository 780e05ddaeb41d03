import { eventChannel } from 'redux-saga';
import { delay, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getBackoffDelay } from '@/base/backoff';
import { workerLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { monotonicClock } from '@/platform/monotonicClock';
import { networkActionCreators } from './actions';
import { isInternetReachableSelector } from './selectors';
import { serverErrors } from './serverErrors';

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 5 * 60_000;
/**
 * Time after a failure during which a worker lets others try first, in ms. It is short, because perhaps only another
 * service is failing, and the worker may be registering this phone for alerts.
 */
const PRECEDENCE_MS = 45_000;

/** Waits until a phone that was offline is online again. */
function* awaitOnline(): SagaGenerator<true> {
  let wasOffline = (yield* select(isInternetReachableSelector)) === false;
  for (;;) {
    const { payload } = yield* take(networkActionCreators.setNetInfo);
    const isOffline = payload.isInternetReachable === false;
    if (wasOffline && !isOffline) return true;
    wasOffline = isOffline;
  }
}

/** Waits until the user opens the app again. In the background, phones pause the timers of the app. */
function* awaitForeground(): SagaGenerator<true> {
  const returns = eventChannel<true>((emit) =>
    onAppStateChange((state) => {
      if (state === 'active') emit(true);
    }),
  );
  try {
    yield* take(returns);
    return true;
  } finally {
    returns.close();
  }
}

/** Waits until another request to the cloud succeeds. */
function* awaitOtherSuccess(): SagaGenerator<true> {
  const successes = eventChannel<true>((emit) => serverErrors.onSuccess(() => emit(true)));
  try {
    yield* take(successes);
    return true;
  } finally {
    successes.close();
  }
}

/**
 * Waits before a request is repeated. `pauses` is the number of pauses since the phone was last online again or the user
 * last opened the app. Returns the new number.
 */
function* pauseBeforeRetry(pauses: number): SagaGenerator<number> {
  const failedAt = monotonicClock.now();
  for (let count = 1; ; count += 1) {
    const pausedAt = monotonicClock.now();
    const { isOnline, isInFront } = yield* race({
      isOver: delay(
        getBackoffDelay({
          attempt: pauses + count - 1,
          baseDelay: FIRST_PAUSE_MS,
          maxDelay: LONGEST_PAUSE_MS,
        }),
      ),
      isOnline: awaitOnline(),
      isInFront: awaitForeground(),
      // A success only ends the additional pauses. If it also ended the first one, a failing service would get a request
      // after each success of another service.
      ...(count > 1 && { hasOtherSucceeded: awaitOtherSuccess() }),
    });
    if (isOnline || isInFront) return 0;
    // Wait for another pause if the cloud has rejected another request meanwhile. Otherwise all workers would send their
    // requests again and again while it fails. Later, each request is only postponed by one pause.
    const hasOtherFailed = serverErrors.isCloudFailing && serverErrors.lastAt > pausedAt;
    const mayPostpone = count === 1 || monotonicClock.now() - failedAt < PRECEDENCE_MS;
    if (!hasOtherFailed || !mayPostpone) return pauses + count;
  }
}

interface RetryOptions {
  /** Returns whether the result is still needed. Called before each retry. */
  isStillNeeded?: () => SagaGenerator<boolean>;
  /** Called only for the first failure, so that repeated failures aren't reported. */
  onFailure?: (error: unknown) => void;
}

/**
 * Repeats a request until it succeeds. Retries after growing pauses, and at once when the phone is online again or the
 * user opens the app. Returns undefined if the result is no longer needed.
 */
export function* retryUntilSuccess<Answer>(
  request: () => SagaGenerator<Answer>,
  { isStillNeeded, onFailure }: RetryOptions = {},
): SagaGenerator<Answer | undefined> {
  let pauses = 0;
  for (let isFirst = true; isFirst || !isStillNeeded || (yield* isStillNeeded()); isFirst = false) {
    try {
      return yield* request();
    } catch (error) {
      workerLog.warn('Request failed, retrying later:', error);
      if (isFirst) onFailure?.(error);
    }
    pauses = yield* pauseBeforeRetry(pauses);
  }
  return undefined;
}
