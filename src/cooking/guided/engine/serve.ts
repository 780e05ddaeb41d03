import type { UnknownAction } from '@reduxjs/toolkit';
import type { Task } from 'redux-saga';
import { cancel, fork, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { AppError, Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { randomUuid } from '@/base/randomIds';
import { logEvent } from '@/platform/analytics';
import { withMeta } from '@/state/access/outcome';
import type { RequestActionFamily, WorkerOutcomeMeta } from '@/state/access/requestActionFamily';
import type { GuidedFailureCode } from '@/state/guidedCooking/model';
import { guidedIdSelector } from '@/state/guidedCooking/selectors';
import { getTargetKey, type RequestTarget } from '@/state/guidedCooking/types';
import type { RootState } from '@/state/slices';

export interface GuidedFailure extends Omit<PromiseError, 'code'> {
  code?: PromiseError['code'];
  /** For analytics. */
  errorCode?: GuidedFailureCode;
}

/** Failure of a guided cook: `throw new GuidedCookingError({ message, translationKey, errorCode })`. */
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
  meta?: WorkerOutcomeMeta;
}
/**
 * Handles one kind of request. Returns the payload of the request's success, or nothing if that payload is just `true`.
 * If it throws, the request fails with that error. Forked tasks continue after the success, and `serveLatest` cancels
 * them when a newer request comes.
 */
type Worker<Payload, Result> = (payload: Payload) => SagaGenerator<Result extends true ? void : Result>;

/** A request that carries its worker, so that "go to definition" leads from the request to the worker. */
interface Served<Payload, Result> extends RequestActionFamily<Payload, Result> {
  worker: Worker<Payload, Result>;
}

/** Attaches a worker to a request. The worker only runs after `serveEvery` or `serveLatest` has registered it. */
export const served = <Payload, Result>(
  family: RequestActionFamily<Payload, Result>,
  worker: Worker<Payload, Result>,
): Served<Payload, Result> => ({ ...family, worker });

/** Whether a worker handles a request. Needed if two workers share a kind of request. */
type Filter<Payload> = (state: RootState, payload: Payload) => boolean;
const acceptAll = () => true;

/**
 * Returns the recipe or the appliance that a request is about. The request may name its recipe by `recipeId` or by
 * `guidedId`.
 */
function* describeTarget({ payload, meta }: Request<unknown>) {
  const { deviceId, ...recipe } = (payload ?? {}) as RequestTarget;
  const recipeId = yield* select(({ GuidedCooking }) => getTargetKey(GuidedCooking, recipe));
  // Create an id if there is none, so that the outcome isn't mistaken for that of another request.
  return { requestId: meta?.requestId ?? randomUuid(), recipeId: recipeId || undefined, deviceId };
}

function* serve<Payload, Result>(
  family: Served<Payload, Result>,
  request: Request<Payload>,
  isReplaced: () => boolean = () => false,
) {
  const target = yield* describeTarget(request);
  // Read the id now, because the request may end the session.
  const guidedId = yield* select(guidedIdSelector, (request.payload ?? {}) as RequestTarget);
  const success = family.success as (result: unknown) => UnknownAction;
  const failed = family.failed as (error: PromiseError) => UnknownAction;
  // The outcome if the worker is cancelled.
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
    const meta: WorkerOutcomeMeta = isReplaced() ? { ...target, isReplaced: true } : target;
    yield* put(withMeta(outcome, meta));
  }
}

/**
 * Runs a worker for each request of a kind. Several requests can run at the same time. Each gets exactly one outcome,
 * which names its recipe or appliance.
 */
export function* serveEvery<Payload, Result>(family: Served<Payload, Result>): SagaGenerator<void> {
  yield* takeEvery(family.request.type, function* (request: Request<Payload>) {
    yield* serve(family, request);
  });
}

/**
 * Like `serveEvery`, but a newer request cancels the pending one of the same recipe, or of the same appliance if it
 * names no recipe. The cancelled request fails with "request-canceled".
 */
export function* serveLatest<Payload, Result>(
  family: Served<Payload, Result>,
  isOwn: Filter<Payload> = acceptAll,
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
