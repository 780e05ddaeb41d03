import type { PayloadAction } from '@reduxjs/toolkit';
import type { ActionPattern } from 'redux-saga/effects';
import { fork, type SagaGenerator, select, take } from 'typed-redux-saga';
import type { RootState } from '@/state/slices';

/**
 * `takeEvery` for what comes with each report of an appliance. The worker starts only for what concerns it, as starting
 * one takes longer than everything else that most reports need.
 */
export const takeConcerned = <Action extends PayloadAction<unknown>>(
  pattern: ActionPattern<Action>,
  concerns: (state: RootState, payload: Action['payload']) => boolean,
  worker: (action: Action) => SagaGenerator<unknown>,
) =>
  fork(function* () {
    while (true) {
      const action = yield* take(pattern);
      if (yield* select(concerns, action.payload)) yield* fork(worker, action);
    }
  });
