import type { Action } from '@reduxjs/toolkit';
import { type Buffer, buffers } from 'redux-saga';
import type { ActionPattern } from 'redux-saga/effects';
import { actionChannel, type SagaGenerator, take } from 'typed-redux-saga';

/**
 * Handles actions one after the other. Closes its channel when the worker ends: an open channel would keep collecting
 * actions for as long as the app runs.
 */
export function* takeInTurn<Taken extends Action>(
  pattern: ActionPattern<Taken>,
  handle: (action: Taken) => SagaGenerator<unknown>,
  buffer: Buffer<Taken> = buffers.expanding<Taken>(),
): SagaGenerator<never> {
  const waiting = yield* actionChannel(pattern, buffer);
  try {
    while (true) yield* handle(yield* take(waiting));
  } finally {
    waiting.close();
  }
}
