/*
 * Follows a promise action from its dispatch through the middleware to the worker and back. The
 * worker takes half a second and rejects probes above 2, so one family provides success, failure
 * and a request that is still pending.
 */
import { delay, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { startTestStore } from '@/testing/testStore';
import { createPromiseAction, implementPromiseAction } from './promiseAction';

const startCook = createPromiseAction<{ probe: number }, { sessionId: string }>('TEST_START_COOK');

function* cookFamily() {
  yield* takeEvery(startCook, (action) =>
    implementPromiseAction(action, function* () {
      yield* delay(500);
      if (action.payload.probe > 2) throw new Error('no such probe');
      return { sessionId: `session-${action.payload.probe}` };
    }),
  );
}

test('each dispatch returns its own promise, which the worker resolves or rejects', async () => {
  vi.useFakeTimers();
  const app = startTestStore({ families: [cookFamily] });
  // The same action object is dispatched twice. If both dispatches shared one entry in the
  // callbacks, the first promise would never settle.
  const twice = startCook({ probe: 1 });
  // `allSettled` handles the rejection before the timers advance, so it can't surface as an
  // unhandled one.
  const started = Promise.allSettled([twice, twice, startCook({ probe: 3 })].map(app.dispatch));
  await vi.advanceTimersByTimeAsync(500);
  vi.useRealTimers();

  expect(await started).toEqual([
    { status: 'fulfilled', value: { sessionId: 'session-1' } },
    { status: 'fulfilled', value: { sessionId: 'session-1' } },
    { status: 'rejected', reason: new Error('no such probe') },
  ]);
  expect(app.dispatch({ type: 'PLAIN' })).toEqual({ type: 'PLAIN' });
});

test('cancelling a worker rejects the promise of its dispatcher', async () => {
  const app = startTestStore({ families: [cookFamily] });
  const started = app.dispatch(startCook({ probe: 1 }));
  // The worker is still in its delay here, so the promise is settled by the `finally` block of
  // `implementPromiseAction`.
  app.stop();
  await expect(started).rejects.toMatchObject({ code: Errors.RequestCanceled.code });
});
