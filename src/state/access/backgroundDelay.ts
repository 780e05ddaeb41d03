import { delay, race, type SagaGenerator, take } from 'typed-redux-saga';
import { monotonicClock } from '@/platform/monotonicClock';

/**
 * Like `delay`, but also ends while the app is in the background, where phones pause timers. An appliance's Bluetooth
 * report wakes the app there, so each action checks whether the time is over.
 */
export function* backgroundDelay(ms: number): SagaGenerator<void> {
  const until = monotonicClock.now() + ms;
  yield* race([delay(ms), take(() => monotonicClock.now() >= until)]);
}
