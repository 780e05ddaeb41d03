import type { UnknownAction } from '@reduxjs/toolkit';
import { take } from 'typed-redux-saga';

/** Says whose request an outcome answers, so that two appliances never take each other's. */
export interface OutcomeMeta {
  deviceId?: string;
  requestId?: string | number;
  /** Of the cook, as a text. */
  sessionId?: string;
  /** The guided recipe. */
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

/** An outcome that doesn't say whose it is counts as everybody's. */
export function isOwnOutcome(action: UnknownAction, own: OutcomeMeta): boolean {
  const meta = (action.meta ?? {}) as OutcomeMeta;
  return IDS.every((id) => own[id] === undefined || meta[id] === undefined || meta[id] === own[id]);
}

/**
 * Waits for the success or failure of one appliance's request and returns that action. An outcome without
 * `meta` is taken too. Race it with `delay` where the request has a time limit.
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

/** Waits for the first action of one kind whose payload is the awaited one, and returns that. */
export function* takePayload<Payload>(
  creator: Outcome<Payload>,
  isAwaited: (payload: Payload, action: UnknownAction) => boolean,
) {
  const action = yield* take(
    (candidate: { type: string }) => creator.match(candidate) && isAwaited(candidate.payload, candidate),
  );
  return (action as unknown as { payload: Payload }).payload;
}
