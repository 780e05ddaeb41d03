import { createAction, type PayloadActionCreator } from '@reduxjs/toolkit';
import { delay, put, race, type SagaGenerator, take } from 'typed-redux-saga';
import type { PromiseError } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { type OutcomeMeta, takeOutcome, withMeta } from './outcome';

export interface RequestActionFamily<Payload = void, Result = true> {
  request: PayloadActionCreator<Payload>;
  success: PayloadActionCreator<Result>;
  failed: PayloadActionCreator<PromiseError>;
}

export const createRequestActionFamily = <Payload = void, Result = true>(
  type: string,
): RequestActionFamily<Payload, Result> => ({
  request: createAction<Payload>(type),
  success: createAction<Result>(`${type}_SUCCESS`),
  failed: createAction<PromiseError>(`${type}_FAILED`),
});

interface Creators {
  request: unknown;
  success: unknown;
  failed: unknown;
}
type CreatorsOf<Families extends Record<string, Creators>> = {
  [Name in keyof Families]: Families[Name]['request'];
} & { [Name in keyof Families & string as `${Name}Success`]: Families[Name]['success'] } & {
  [Name in keyof Families & string as `${Name}Failed`]: Families[Name]['failed'];
};

/**
 * Lists the action creators of several families by name, as `src/state/slices.ts` needs them: `cancelCook`,
 * `cancelCookSuccess`, `cancelCookFailed`, …
 */
export const listActionCreators = <Families extends Record<string, Creators>>(families: Families) =>
  Object.fromEntries(
    Object.entries(families).flatMap(([name, { request, success, failed }]) => [
      [name, request],
      [`${name}Success`, success],
      [`${name}Failed`, failed],
    ]),
  ) as CreatorsOf<Families>;

/** Metadata that a worker adds to the outcome of the request it handled. */
export interface WorkerOutcomeMeta extends OutcomeMeta {
  /** Whether a newer request has replaced this one. The outcome then says nothing about the current state. */
  isReplaced?: boolean;
}

type Outcome<Result> = { succeeded: true; payload: Result } | { succeeded: false; payload: PromiseError };

function* send(request: { type: string }, requestId: string, timeoutMs: number | undefined) {
  yield* put(withMeta(request, { requestId }));
  // Without a time limit, wait until the outcome ends the race in `sendRequest`.
  yield* timeoutMs === undefined ? take(() => false) : delay(timeoutMs);
}

/**
 * Sends a request and waits for its outcome, ignoring the outcomes of other requests of this kind. A request that was
 * replaced by a newer one counts as failed. Returns undefined if there was no outcome within the time limit.
 */
export function* sendRequest<Payload, Result>(
  family: RequestActionFamily<Payload, Result>,
  payload: Payload,
  { timeoutMs }: { timeoutMs?: number } = {},
): SagaGenerator<Outcome<Result> | undefined> {
  const requestId = randomUuid();
  const request = (family.request as (payload: Payload) => { type: string })(payload);
  const { outcome } = yield* race({
    // Must come first in the race, because a worker may respond immediately.
    outcome: takeOutcome(family.success, family.failed, { requestId }),
    late: send(request, requestId, timeoutMs),
  });
  return outcome as Outcome<Result> | undefined;
}
