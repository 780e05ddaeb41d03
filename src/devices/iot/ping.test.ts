import { runSaga } from 'redux-saga';
import { expect, test, vi } from 'vitest';
import { getPingResult, isPinging, keepClientAlive } from './ping';
import { iotSession } from './session';

test('only the latest check decides whether the connection may be dead', async () => {
  vi.useFakeTimers();
  vi.spyOn(iotSession.pubsub, 'subscribe').mockReturnValue(() => {});
  vi.spyOn(iotSession, 'publish').mockResolvedValue();
  const check = (retryNumber: number) =>
    runSaga({ dispatch: () => {}, getState: () => ({ Auth: { user: {} } }) }, keepClientAlive, {
      retryNumber,
    });
  const [earlier, latest] = [check(5), check(2)];
  await vi.advanceTimersByTimeAsync(3000);
  expect([isPinging(), latest.isRunning()]).toEqual([true, true]);
  await vi.advanceTimersByTimeAsync(1000);
  // `isPinging` must be false now. Otherwise a loop that awaits the result while a check runs would never end, and
  // block everything else.
  expect([earlier.isRunning(), await getPingResult(), isPinging()]).toEqual([true, false, false]);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(isPinging()).toBe(false);
});
