import { eventChannel } from 'redux-saga';
import { delay, race, type SagaGenerator, select, take } from 'typed-redux-saga';
import { getBackoffDelay } from '@/base/backoff';
import { workerLog } from '@/base/log';
import { onAppStateChange } from '@/platform/appState';
import { networkActionCreators } from './actions';
import { isInternetReachableSelector } from './selectors';

const FIRST_PAUSE_MS = 2000;
const LONGEST_PAUSE_MS = 5 * 60_000;

/** Ends when a phone that was offline is back on the internet. */
function* comeOnline(): SagaGenerator<true> {
  let wasOffline = (yield* select(isInternetReachableSelector)) === false;
  for (;;) {
    const { payload } = yield* take(networkActionCreators.setNetInfo);
    const isOffline = payload.isInternetReachable === false;
    if (wasOffline && !isOffline) return true;
    wasOffline = isOffline;
  }
}

/** Ends when somebody takes the app up again. Phones let its timers rest while it is in the background. */
function* comeToFront(): SagaGenerator<true> {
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

interface Wish {
  /** Asked before each further try. */
  isWanted?: () => SagaGenerator<boolean>;
  /** Hears of the first failure only: the others are the same. */
  onFailure?: (error: unknown) => void;
}

/**
 * Asks for what the app can't do without until there is an answer: with growing pauses, and at once when the internet or the
 * person comes back. Gives nothing when the answer isn't wanted any more.
 */
export function* untilAnswered<Answer>(
  ask: () => SagaGenerator<Answer>,
  { isWanted, onFailure }: Wish = {},
): SagaGenerator<Answer | undefined> {
  let pauses = 0;
  for (let isFirst = true; isFirst || !isWanted || (yield* isWanted()); isFirst = false) {
    try {
      return yield* ask();
    } catch (error) {
      workerLog.warn('No answer yet:', error);
      if (isFirst) onFailure?.(error);
    }
    const { isOver } = yield* race({
      isOver: delay(
        getBackoffDelay({ attempt: pauses, baseDelay: FIRST_PAUSE_MS, maxDelay: LONGEST_PAUSE_MS }),
      ),
      isOnline: comeOnline(),
      isInFront: comeToFront(),
    });
    pauses = isOver ? pauses + 1 : 0;
  }
  return undefined;
}
