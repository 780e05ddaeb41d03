import type { UnknownAction } from '@reduxjs/toolkit';
import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { AppError, Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import type { RequestFamily, ServedMeta } from '@/state/access/requestFamily';
import type { GuidedFailureCode } from '@/state/guidedCooking/model';
import { guidedIdSelector } from '@/state/guidedCooking/selectors';
import { type RequestTarget, targetKey } from '@/state/guidedCooking/types';
import type { RootState } from '@/state/slices';

export interface GuidedFailure extends Omit<PromiseError, 'code'> {
  code?: PromiseError['code'];
  /** For the statistics. */
  errorCode?: GuidedFailureCode;
}

/** Why a guided cook doesn't go on: `throw new GuidedCookingError({ message, translationKey, errorCode })`. */
export class GuidedCookingError extends AppError {
  errorCode: GuidedFailureCode | undefined;
  isKnown: boolean | undefined;

  constructor({ errorCode, isKnown, code = Errors.RequestFailed.code, ...rest }: GuidedFailure) {
    super({ code, ...rest });
    this.errorCode = errorCode;
    this.isKnown = isKnown;
  }

  override get promiseError(): PromiseError {
    return { ...super.promiseError, ...(this.isKnown && { isKnown: true }) };
  }
}

interface Request<Payload> {
  type: string;
  payload: Payload;
  meta?: ServedMeta;
}
/**
 * Gives what the success carries, if that is more than `true`. What it throws is the request's failure. What it forks
 * goes on after the success; `serveLatest` ends that too when a newer request comes.
 */
type Worker<Payload, Result> = (payload: Payload) => SagaGenerator<Result extends true ? void : Result>;

/** A request that carries its worker, so that whoever looks up what they demand finds what it does. */
interface Served<Payload, Result> extends RequestFamily<Payload, Result> {
  worker: Worker<Payload, Result>;
}

/** The request stays what it was: the worker hears of it through `serveEvery` or `serveLatest`. */
export const served = <Payload, Result>(
  family: RequestFamily<Payload, Result>,
  worker: Worker<Payload, Result>,
): Served<Payload, Result> => ({ ...family, worker });

/** Where two serve one kind of request, each says which are its own. */
type Filter<Payload> = (state: RootState, payload: Payload) => boolean;
const everybody = () => true;

/** Whose request it is: of a recipe, by either of its ids, or of an appliance. */
function* describeTarget({ payload, meta }: Request<unknown>) {
  const { deviceId, ...recipe } = (payload ?? {}) as RequestTarget;
  const recipeId = yield* select(({ GuidedCooking }) => targetKey(GuidedCooking, recipe));
  // With an id of its own nobody takes its outcome for that of another request.
  return { requestId: meta?.requestId ?? randomUuid(), recipeId: recipeId || undefined, deviceId };
}

function* serve<Payload, Result>(
  family: Served<Payload, Result>,
  request: Request<Payload>,
  isReplaced: () => boolean = () => false,
) {
  const target = yield* describeTarget(request);
  // Asked for now, as a request may end the session.
  const guidedId = yield* select(guidedIdSelector, (request.payload ?? {}) as RequestTarget);
  const success = family.success as (result: unknown) => UnknownAction;
  const failed = family.failed as (error: PromiseError) => UnknownAction;
  // A worker that is cancelled leaves this outcome.
  let outcome = failed(Errors.RequestCanceled().promiseError);
  try {
    if (!isReplaced()) outcome = success((yield* family.worker(request.payload)) ?? true);
  } catch (error) {
    workerLog.error(`${request.type} failed:`, error);
    if (error instanceof GuidedCookingError && error.errorCode) {
      const { recipeId: recipe_id } = target;
      logEvent('gc.error.set', { error_code: error.errorCode, session_id: guidedId, recipe_id });
    }
    outcome = failed(getPromiseError(error));
  } finally {
    const meta: ServedMeta = isReplaced() ? { ...target, isReplaced: true } : target;
    yield* put(withMeta(outcome, meta));
  }
}

/** Answers each request of a kind, also side by side, with exactly one outcome that says whose it is. */
export function* serveEvery<Payload, Result>(family: Served<Payload, Result>): SagaGenerator<void> {
  yield* takeEvery(family.request.type, function* (request: Request<Payload>) {
    yield* serve(family, request);
  });
}

/**
 * The same, but a newer request takes the place of the one that the same recipe (without one: the same appliance)
 * still waits for: that is cancelled, and fails with "request-canceled". Other recipes' go on.
 */
export function* serveLatest<Payload, Result>(
  family: Served<Payload, Result>,
  isOwn: Filter<Payload> = everybody,
): SagaGenerator<void> {
  const latest = new Map<string, { task?: Task }>();
  yield* takeEvery(family.request.type, function* (request: Request<Payload>) {
    if (!(yield* select(isOwn, request.payload))) return;
    const { recipeId, deviceId = '' } = yield* describeTarget(request);
    const key = recipeId ?? deviceId;
    const older = latest.get(key);
    const own: { task?: Task } = {};
    latest.set(key, own);
    if (older?.task) yield* cancel(older.task);
    own.task = yield* fork(serve<Payload, Result>, family, request, () => latest.get(key) !== own);
  });
}
