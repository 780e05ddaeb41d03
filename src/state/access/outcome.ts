import type { UnknownAction } from '@reduxjs/toolkit';
import { take } from 'typed-redux-saga';

/**
 * Identifies the request that an outcome belongs to, so that a worker doesn't take the outcome of another appliance's
 * request.
 */
export interface OutcomeMeta {
  deviceId?: string;
  requestId?: string | number;
  /** The cook's id, as a string. */
  sessionId?: string;
  recipeId?: string;
}

export function withMeta<Action extends UnknownAction>(action: Action, meta: OutcomeMeta) {
  return { ...action, meta };
}

interface Outcome<Payload> {
  type: string;
  match(action: unknown): action is UnknownAction & { payload: Payload };
}

const IDS = ['deviceId', 'requestId', 'sessionId', 'recipeId'] as const;

/** Whether an outcome belongs to a request. Compares only ids that are set in both. */
export function isOwnOutcome(action: UnknownAction, own: OutcomeMeta): boolean {
  const meta = (action.meta ?? {}) as OutcomeMeta;
  return IDS.every((id) => own[id] === undefined || meta[id] === undefined || meta[id] === own[id]);
}

/**
 * Waits for the outcome of one appliance's request. Returns whether the request succeeded, and the payload. An outcome
 * without `meta` counts, too. Race it with `delay` if the request has a time limit.
 */
export function* takeOutcome<Success, Failure>(
  success: Outcome<Success>,
  failed: Outcome<Failure>,
  own: OutcomeMeta,
) {
  const action = yield* take(
    (candidate: { type: string }) =>
      (success.match(candidate) || failed.match(candidate)) && isOwnOutcome(candidate as UnknownAction, own),
  );
  return success.match(action)
    ? { succeeded: true as const, payload: action.payload }
    : { succeeded: false as const, payload: (action as UnknownAction).payload as Failure };
}

/** Waits for the first action of this type that `isAwaited` accepts, and returns its payload. */
export function* takePayload<Payload>(
  creator: Outcome<Payload>,
  isAwaited: (payload: Payload, action: UnknownAction) => boolean,
) {
  const action = yield* take(
    (candidate: { type: string }) => creator.match(candidate) && isAwaited(candidate.payload, candidate),
  );
  return (action as unknown as { payload: Payload }).payload;
}
