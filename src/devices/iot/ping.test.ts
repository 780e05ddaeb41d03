import { runSaga } from 'redux-saga';
import { expect, test, vi } from 'vitest';
import { getPingVerdict, isPinging, keepClientAlive } from './ping';
import { iotSession } from './session';

test('the latest check alone says whether the line is still in doubt', async () => {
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
  // Who waits for the verdict as long as there is a check would wait without end, and let nothing else run.
  expect([earlier.isRunning(), await getPingVerdict(), isPinging()]).toEqual([true, false, false]);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(isPinging()).toBe(false);
});
