import type { SagaGenerator } from 'typed-redux-saga';
import { isErrorWithCode } from '@/base/errors';

/**
 * Deletes a person's record by a request. One that isn't there is deleted, too: another phone was quicker, or the answer to
 * an earlier try got lost.
 */
export function* untilGone(request: SagaGenerator<unknown>): SagaGenerator<void> {
  try {
    yield* request;
  } catch (error) {
    if (!isErrorWithCode(error) || error.code !== 'NotFound') throw error;
  }
}
