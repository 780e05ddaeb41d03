/*
 * Runs `rootSaga` with small invented families in a test store and checks how failures are
 * contained. The families respond to `ring` with `rung`, so the actions the store has seen show
 * which family was running at that moment. Crash reporting is replaced by a mock, whose calls show
 * how often a failure was reported.
 */
import { createAction } from '@reduxjs/toolkit';
import { put, takeEvery } from 'typed-redux-saga';
import { expect, onTestFinished, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { startTestStore } from '@/testing/testStore';
import { rootSaga } from './rootSaga';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

const ring = createAction<string | undefined>('RING');
const rung = createAction('RUNG');

test('a worker family that fails is reported, and the others keep running', () => {
  const error = new Error('no radio');
  function* failing() {
    yield* takeEvery(ring, () => {
      throw error;
    });
  }
  function* working() {
    yield* takeEvery(ring, function* () {
      yield* put(rung());
    });
  }
  const app = startTestStore({ families: [() => rootSaga({ failing, working })] });

  // The first failure is reported and followed by an immediate restart. The second comes at once,
  // so it counts as failure 2, which isn't reported.
  app.dispatch(ring());
  app.dispatch(ring());

  expect(app.actions).toEqual([ring(), rung(), ring(), rung()]);
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ error, extra: { family: 'failing' } }),
  );
});

test('a failed worker family handles the next action, after a pause if it fails again at once', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  let breakages = 0;
  function* family() {
    // After the first 'odd' action, three restarts fail as well (breakages 1, 2 and 3). The fourth
    // one succeeds.
    if (breakages > 0 && breakages < 4) throw new Error(`Breakage ${breakages++}`);
    yield* takeEvery(ring, function* ({ payload }) {
      if (payload === 'odd') throw new Error(`Breakage ${breakages++}`);
      yield* put(rung());
    });
  }
  const app = startTestStore({ families: [() => rootSaga({ family })] });
  const countResponses = () => app.actions.filter(rung.match).length;
  app.dispatch(ring('odd'));
  // The family is pausing now, so this action is lost, not handled later.
  app.dispatch(ring());
  expect(countResponses()).toBe(0);
  await vi.advanceTimersByTimeAsync(10_000);
  app.dispatch(ring());
  expect(countResponses()).toBe(1);

  // After a minute without failure the count starts again at 1, so the restart is immediate and
  // the next `ring` gets its response.
  await vi.advanceTimersByTimeAsync(60_000);
  app.dispatch(ring('odd'));
  app.dispatch(ring());
  expect(countResponses()).toBe(2);
});
