import { delay, race, type SagaGenerator, take } from 'typed-redux-saga';
import { monotonicClock } from '@/platform/monotonicClock';

/**
 * Waits so long, as `delay` does, also in a pocket: there the phone's timers stand still, and the app only wakes when an appliance says
 * something over Bluetooth.
 */
export function* passTime(ms: number): SagaGenerator<void> {
  const until = monotonicClock.now() + ms;
  yield* race([delay(ms), take(() => monotonicClock.now() >= until)]);
}
