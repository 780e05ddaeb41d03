import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { COMMAND_SEQUENCE_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createProtocol } from '@/devices/protocol/createProtocol';
import { withMeta } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestActionFamily';
import { deviceActionCreators } from '@/state/device/actions';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceManifestVersionSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { processActionCreators } from '@/state/process/actions';
import { getCookOwner, getCurrentCookIds } from '@/state/process/cookOwner';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { runCommand } from './sessionCommands';

type Cook = [sessionId: string, process: CookProcess];

function* findCooks(deviceId: string): SagaGenerator<Cook[]> {
  const processes = Object.entries(yield* select(uniqueProcessesSelector));
  return processes.filter(([, process]) => process.deviceId === deviceId);
}

/** Returns a cooker's cook if it belongs to another phone's recipe. This phone has no record of it. */
function* findOthersRecipe(deviceId: string): SagaGenerator<Cook[]> {
  if ((yield* select(getCookOwner, { deviceId })) !== 'others') return [];
  return (yield* select(getCurrentCookIds, { deviceId })).map((sessionId) => [sessionId, { deviceId }]);
}

const forget = ([sessionId]: Cook) =>
  put(processActionCreators.removeProcess({ sessionId, userIntended: true }));

/**
 * Ends a cook, even if a guest has started it: after the appliance has left the account, nobody could stop the cook in
 * the app. Returns whether that worked.
 */
function* endSingleCook(deviceId: string, cook: Cook): SagaGenerator<boolean> {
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
  const knownCooks = yield* findCooks(deviceId);
  for (const [, process] of knownCooks) {
    const { type, recipeId = '' } = process;
    if (type !== COOKING_CATEGORY.GUIDED_COOKING || isDocumentCook(process)) continue;
    yield* sendRequest(
      guidedRequests.deleteGuidedSession,
      { recipeId },
      { timeoutMs: COMMAND_SEQUENCE_LIMIT_MS },
    );
  }
  const cooks = yield* knownCooks.length > 0 ? findCooks(deviceId) : findOthersRecipe(deviceId);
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
  for (const cook of cooks) isOver = (yield* endSingleCook(deviceId, cook)) && isOver;
  if (!isOver) {
    throw Errors.RequestFailed({
      message: 'Failed to cancel cooking session. Please try again.',
      translationKey: 'errors:session.failedToCancel',
    });
  }
}

/**
 * Ends all cooks of an appliance before it is reset or leaves the account. Cooks that can't be ended stay visible until
 * the appliance is removed.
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
