import { createAction, type Dispatch, type Middleware, type UnknownAction } from '@reduxjs/toolkit';
import { cancelled } from 'typed-redux-saga';
import { Errors } from '@/base/errors';

/** An action whose dispatch answers a promise, which the worker that serves the action settles. */
export interface PromiseAction<Payload = unknown, Result = unknown> {
  type: string;
  payload: Payload;
  meta: { promise: true; result?: Result };
}

type DispatchPromiseAction = <Result>(action: PromiseAction<unknown, Result>) => Promise<Result>;
export type AppDispatch = DispatchPromiseAction & Dispatch<UnknownAction>;

interface Answer {
  resolve(result: unknown): void;
  reject(error: unknown): void;
}

/** Beside the actions, so that these stay plain data. */
const answers = new WeakMap<object, Answer>();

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
  // A copy, so that one action that is dispatched twice gets two answers.
  const request = { ...action };
  return new Promise((resolve, reject) => {
    answers.set(request, { resolve, reject });
    next(request);
  });
};

/** Runs `body` for a promise action: its result fulfils the dispatcher's promise, its failure rejects it. */
export function* implementPromiseAction<Result>(
  action: PromiseAction<unknown, Result>,
  // biome-ignore lint/suspicious/noExplicitAny: what a worker yields and gets back is the saga library's affair
  body: () => Generator<any, Result, any>,
) {
  const answer = answers.get(action);
  try {
    answer?.resolve(yield* body());
  } catch (error) {
    answer?.reject(error);
  } finally {
    if (yield* cancelled()) answer?.reject(Errors.RequestCanceled());
  }
}
