import type { SagaGenerator } from 'typed-redux-saga';
import { APP_ERROR } from '@/base/errors';
import { type RequestActionFamily, sendRequest } from '@/state/access/requestActionFamily';
import { GuidedCookingError, type GuidedFailure } from './serve';

interface Limit {
  timeoutMs: number;
  /** Properties that replace those of `failure` if the request times out. */
  silence?: Partial<GuidedFailure>;
}

/**
 * Sends a request and returns its result. Throws `failure` if the request fails or times out. The error also says
 * whether the request was cancelled, and whether the user already knows about the failure.
 */
export function* requestOrThrow<Payload, Result>(
  family: RequestActionFamily<Payload, Result>,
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
