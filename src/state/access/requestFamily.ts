import { createAction, type PayloadActionCreator } from '@reduxjs/toolkit';
import { delay, put, race, type SagaGenerator, take } from 'typed-redux-saga';
import type { PromiseError } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { type OutcomeMeta, takeOutcome, withMeta } from './outcome';

/** A request and its outcomes. */
export interface RequestFamily<Payload = void, Result = true> {
  request: PayloadActionCreator<Payload>;
  success: PayloadActionCreator<Result>;
  failed: PayloadActionCreator<PromiseError>;
}

/** The outcomes' types are the request's with an ending. */
export const createRequestFamily = <Payload = void, Result = true>(
  type: string,
): RequestFamily<Payload, Result> => ({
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

/** For a slice's table of action creators: `cancelCook`, `cancelCookSuccess`, `cancelCookFailed`, … */
export const creatorsOf = <Families extends Record<string, Creators>>(families: Families) =>
  Object.fromEntries(
    Object.entries(families).flatMap(([name, { request, success, failed }]) => [
      [name, request],
      [`${name}Success`, success],
      [`${name}Failed`, failed],
    ]),
  ) as CreatorsOf<Families>;

/** What the worker that serves a request adds to its outcome. */
export interface ServedMeta extends OutcomeMeta {
  /** A newer request took its place, so it says nothing about how things are. */
  isReplaced?: boolean;
}

type Outcome<Result> = { succeeded: true; payload: Result } | { succeeded: false; payload: PromiseError };

function* send(request: { type: string }, requestId: string, timeoutMs: number | undefined) {
  yield* put(withMeta(request, { requestId }));
  // Without a limit only the outcome ends the race.
  yield* timeoutMs === undefined ? take(() => false) : delay(timeoutMs);
}

/**
 * Sends a request and waits for its own outcome, also when others of its kind are under way; that of a request
 * which a newer one replaces is a failure. Gives nothing when there was none within the time.
 */
export function* sendRequest<Payload, Result>(
  family: RequestFamily<Payload, Result>,
  payload: Payload,
  { timeoutMs }: { timeoutMs?: number } = {},
): SagaGenerator<Outcome<Result> | undefined> {
  const requestId = randomUuid();
  const request = (family.request as (payload: Payload) => { type: string })(payload);
  const { outcome } = yield* race({
    // First, so that a worker which answers at once is heard.
    outcome: takeOutcome(family.success, family.failed, { requestId }),
    late: send(request, requestId, timeoutMs),
  });
  return outcome as Outcome<Result> | undefined;
}
