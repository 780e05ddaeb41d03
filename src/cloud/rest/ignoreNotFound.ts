import type { SagaGenerator } from 'typed-redux-saga';
import { isErrorWithCode } from '@/base/errors';

/**
 * Runs a request that deletes a record. A missing record counts as deleted: another phone may have deleted it, or the
 * response to an earlier attempt was lost.
 */
export function* ignoreNotFound(request: SagaGenerator<unknown>): SagaGenerator<void> {
  try {
    yield* request;
  } catch (error) {
    if (!isErrorWithCode(error) || error.code !== 'NotFound') throw error;
  }
}
