import type { SagaGenerator } from 'typed-redux-saga';
import { APP_ERROR } from '@/base/errors';
import { type RequestFamily, sendRequest } from '@/state/access/requestFamily';
import { GuidedCookingError, type GuidedFailure } from './serve';

interface Limit {
  timeoutMs: number;
  /** What silence is called, where it isn't the same as a failure. */
  silence?: Partial<GuidedFailure>;
}

/**
 * Sends a request and waits for its own outcome. Anything but a success, also silence, is thrown as `failure`. That
 * nobody waits any more, or that the person knows already, goes up with it.
 */
export function* demand<Payload, Result>(
  family: RequestFamily<Payload, Result>,
  payload: Payload,
  failure: GuidedFailure,
  limit?: Limit,
): SagaGenerator<Result> {
  const outcome = yield* sendRequest(family, payload, limit);
  if (!outcome) throw new GuidedCookingError({ ...failure, ...limit?.silence });
  if (outcome.succeeded) return outcome.payload;
  const { code, isKnown } = outcome.payload;
  const isCanceled = code === APP_ERROR.REQUEST_CANCELED;
  throw new GuidedCookingError({ ...failure, isKnown, ...(isCanceled && { code, errorCode: undefined }) });
}
