import { createAction, type Dispatch, type Middleware, type UnknownAction } from '@reduxjs/toolkit';
import { cancelled } from 'typed-redux-saga';
import { Errors } from '@/base/errors';

/** An action whose dispatch returns a promise. The worker that handles the action resolves or rejects it. */
export interface PromiseAction<Payload = unknown, Result = unknown> {
  type: string;
  payload: Payload;
  meta: { promise: true; result?: Result };
}

type DispatchPromiseAction = <Result>(action: PromiseAction<unknown, Result>) => Promise<Result>;
export type AppDispatch = DispatchPromiseAction & Dispatch<UnknownAction>;

interface PromiseCallbacks {
  resolve(result: unknown): void;
  reject(error: unknown): void;
}

/**
 * Callbacks of the pending promises, keyed by action. They can't be part of the actions, which have to be plain data.
 */
const callbacks = new WeakMap<object, PromiseCallbacks>();

export function createPromiseAction<Payload, Result = void>(type: string) {
  return createAction(type, (payload: Payload) => ({
    payload,
    meta: { promise: true } as PromiseAction<Payload, Result>['meta'],
  }));
}

function isPromiseAction(action: unknown): action is PromiseAction {
  return (action as Partial<PromiseAction>).meta?.promise === true;
}

export const promiseMiddleware: Middleware<DispatchPromiseAction> = () => (next) => (action) => {
  if (!isPromiseAction(action)) return next(action);
  // Copy the action: if it is dispatched twice, each dispatch needs its own promise.
  const request = { ...action };
  return new Promise((resolve, reject) => {
    callbacks.set(request, { resolve, reject });
    next(request);
  });
};

/**
 * Runs `body` for a promise action. The promise of the action's dispatcher then resolves with the result of `body`, or
 * rejects with its error.
 */
export function* implementPromiseAction<Result>(
  action: PromiseAction<unknown, Result>,
  // biome-ignore lint/suspicious/noExplicitAny: the saga library determines these types
  body: () => Generator<any, Result, any>,
) {
  const answer = callbacks.get(action);
  try {
    answer?.resolve(yield* body());
  } catch (error) {
    answer?.reject(error);
  } finally {
    if (yield* cancelled()) answer?.reject(Errors.RequestCanceled());
  }
}
