import { createAction } from '@reduxjs/toolkit';
import { put, takeEvery } from 'typed-redux-saga';
import { expect, test, vi } from 'vitest';
import { sentryCaptureException } from '@/platform/crashReporting';
import { startTestStore } from '@/testing/testStore';
import { rootSaga } from './rootSaga';

vi.mock('@/platform/crashReporting', () => ({ sentryCaptureException: vi.fn() }));

const ring = createAction('RING');
const rung = createAction('RUNG');

test('a family that fails is reported and leaves the others running', () => {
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

  app.dispatch(ring());
  app.dispatch(ring());

  expect(app.actions).toEqual([ring(), rung(), ring(), rung()]);
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ error, extra: { family: 'failing' } }),
  );
});
