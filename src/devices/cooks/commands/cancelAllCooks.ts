import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { WORK_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { withMeta } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestFamily';
import { deviceActionCreators } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceManifestVersionSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { getCurrentCooks, whoseCook } from '@/state/process/whose';
import { runCommand } from './sessionCommands';

type Cook = [sessionId: string, process: CookProcess];

function* findCooks(deviceId: string): SagaGenerator<Cook[]> {
  const processes = Object.entries(yield* select(uniqueProcessesSelector));
  return processes.filter(([, process]) => process.deviceId === deviceId);
}

/** Another phone's recipe is no cook here: only the cooker itself says that it has one. */
function* findOthersRecipe(deviceId: string): SagaGenerator<Cook[]> {
  if ((yield* select(whoseCook, { deviceId })) !== 'others') return [];
  return (yield* select(getCurrentCooks, { deviceId })).map((sessionId) => [sessionId, { deviceId }]);
}

const forget = ([sessionId]: Cook) =>
  put(processActionCreators.removeProcess({ sessionId, userIntended: true }));

/** Gives whether the cook is over. A guest's ends, too: once the appliance has left, nobody could stop it any more. */
function* endOne(deviceId: string, cook: Cook): SagaGenerator<boolean> {
  const [key, { sessionId = key }] = cook;
  try {
    yield* runCommand({ deviceId }, CookingSessionCommand.cancelCook, { sessionId });
    yield* forget(cook);
    return true;
  } catch (error) {
    workerLog.error('cancelAllCooks: a cook goes on:', error);
    return false;
  }
}

function* endAll(deviceId: string) {
  const followed = yield* findCooks(deviceId);
  for (const [, process] of followed) {
    const { type, recipeId = '' } = process;
    if (type !== COOKING_CATEGORY.GUIDED_COOKING || isDocumentRecord(process)) continue;
    yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }, { timeoutMs: WORK_LIMIT_MS });
  }
  const cooks = yield* followed.length > 0 ? findCooks(deviceId) : findOthersRecipe(deviceId);
  if (cooks.length === 0) return;
  if (!(yield* select(isConnectedSelector, { deviceId }))) return;
  const { isActionSupported } = createProtocol(yield* select(modelNumberSelector, { deviceId }));
  const manifestVersion = yield* select(deviceManifestVersionSelector, { deviceId });
  if (isActionSupported({ action: CookingSessionCommand.cancelAllCooks, manifestVersion })) {
    yield* runCommand({ deviceId }, CookingSessionCommand.cancelAllCooks);
    for (const cook of cooks) yield* forget(cook);
    return;
  }
  let isOver = true;
  for (const cook of cooks) isOver = (yield* endOne(deviceId, cook)) && isOver;
  if (!isOver) {
    throw Errors.RequestFailed({
      message: 'Failed to cancel cooking session. Please try again.',
      translationKey: 'errors:session.failedToCancel',
    });
  }
}

/**
 * Ends whatever an appliance cooks, before it is reset or leaves the account. What goes on without its leave stays in
 * sight: it is forgotten with the appliance, which may have to stay.
 */
export function* cancelAllCooks({
  payload: { deviceId },
}: ReturnType<typeof deviceActionCreators.cancelAllCooks>) {
  try {
    yield* endAll(deviceId);
    yield* put(withMeta(deviceActionCreators.cancelAllCooksSuccess(true), { deviceId }));
  } catch (error) {
    workerLog.error('cancelAllCooks saga error: ', error);
    const failure = deviceActionCreators.cancelAllCooksFailed(getPromiseError(error));
    yield* put(withMeta(failure, { deviceId }));
  }
}
