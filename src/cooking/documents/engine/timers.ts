import { delay, put, type SagaGenerator, select, takeLeading } from 'typed-redux-saga';
import { selectTimers } from '@/state/guidedCookingV2/selectors';
import { guidedCookingV2Actions as actions } from '@/state/guidedCookingV2/slice';
import { getRemainingSeconds } from '@/state/guidedCookingV2/steps';

const TICK_MS = 1000;

/** Counts for all timers of the recipe until none runs. The clock says how long they ran: a phone may have slept. */
function* countDown(): SagaGenerator<void> {
  while (true) {
    yield* delay(TICK_MS);
    const running = Object.values(yield* select(selectTimers)).filter(({ status }) => status === 'running');
    if (running.length === 0) return;
    for (const timer of running) {
      const { id: timerId } = timer;
      const remainingSeconds = getRemainingSeconds(timer, Date.now());
      yield* put(
        remainingSeconds > 0
          ? actions.updateTimerRemaining({ timerId, remainingSeconds })
          : actions.timerFinished({ timerId }),
      );
    }
  }
}

export function* timerSaga() {
  yield* takeLeading([actions.startTimer, actions.restartTimer, actions.resumeTimer], countDown);
}
