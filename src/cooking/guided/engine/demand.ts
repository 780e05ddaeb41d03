import type { SagaGenerator } from 'typed-redux-saga';
import { type RequestFamily, sendRequest } from '@/state/access/requestFamily';
import { type Failure, GuidedCookingError } from './serve';

/** Sends a request and waits for its own outcome. Anything but a success, also silence, is thrown as `failure`. */
export function* demand<Payload, Result>(
  family: RequestFamily<Payload, Result>,
  payload: Payload,
  failure: Failure,
  options?: { timeoutMs?: number },
): SagaGenerator<Result> {
  const outcome = yield* sendRequest(family, payload, options);
  if (!outcome?.succeeded) throw new GuidedCookingError(failure);
  return outcome.payload;
}
