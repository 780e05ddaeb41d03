import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { COMMAND_SEQUENCE_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { logEvent } from '@/platform/analytics';
import { type OutcomeMeta, takeOutcome, withMeta } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestActionFamily';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceNameSelector, deviceRoleSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showManualStopWarning } from '@/ui/design/toast/showCommandFailure';
import { deregister, type LeavingAppliance, removeAfterReset } from './deregistration';
import { resetFailure } from './factoryReset';
import { processDeviceRemoval } from './removal';
import { removeAllSharedDevices } from './shares';

const removalFailure = Errors.ServerError({
  message: 'Failed to remove. Make sure your phone or tablet is connected to Wi-Fi. Then, try again.',
  translationKey: 'errors:device.failedToRemove',
}).promiseError;

/** A step of the removal. Returns an error if the appliance can't be removed yet. Earlier steps aren't undone. */
type Step = SagaGenerator<PromiseError | undefined>;

/**
 * Ends the appliance's shares. First checks that the devices service responds: guests shouldn't lose access if the
 * removal then fails.
 */
function* endShares(deviceId: string): Step {
  yield* fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'checkRegistrationStatus',
    functionParams: [deviceId],
  });
  const { error } = yield* removeAllSharedDevices(deviceId);
  if (error) throw error;
  return undefined;
}

function* resetAppliance(reset: ReturnType<typeof actions.resetDevice>['payload']): Step {
  yield* put(actions.factoryReset(reset));
  const { factoryResetSuccess, factoryResetFailed } = actions;
  const { deviceId } = reset;
  const end = yield* takeOutcome(factoryResetSuccess, factoryResetFailed, { deviceId });
  return end.succeeded ? undefined : end.payload;
}

/** Returns the ids of the guided recipes that use the appliance. Leaves out recipe documents (`guidedCookingV2`). */
const findRecipes = (state: RootState, deviceId: string): string[] =>
  Object.values(uniqueProcessesSelector(state)).flatMap((process) =>
    process.deviceId === deviceId && process.guidedId && !isDocumentCook(process)
      ? (process.recipeId ?? [])
      : [],
  );

/** Ends all cooks of the appliance. If that fails, asks the user to stop it manually, as it may still be heating. */
function* endCooks(deviceId: string): SagaGenerator<void> {
  yield* put(actions.cancelAllCooks({ deviceId }));
  const { cancelAllCooksSuccess, cancelAllCooksFailed } = actions;
  const end = yield* takeOutcome(cancelAllCooksSuccess, cancelAllCooksFailed, { deviceId });
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (!end.succeeded && !isHub) showManualStopWarning(yield* select(deviceNameSelector, { deviceId }));
}

/**
 * Removes the appliance from the account before its cooks are ended. If the removal fails, the appliance stays in the
 * app and continues to cook, and the user can try again.
 */
function* removeFromAccount(appliance: LeavingAppliance): Step {
  const { device_id: deviceId } = appliance;
  yield* deregister(appliance);
  yield* endCooks(deviceId);
  yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
  return undefined;
}

/**
 * Removes an appliance that was reset, with its cooks. The reset can't be undone, so errors from here on don't make it
 * fail.
 */
function* removeResetAppliance(appliance: LeavingAppliance): Step {
  const { device_id: deviceId } = appliance;
  try {
    const recipeIds = yield* select(findRecipes, deviceId);
    yield* removeAfterReset(appliance);
    yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
    for (const recipeId of recipeIds) {
      yield* sendRequest(
        guidedRequests.deleteGuidedSession,
        { recipeId },
        { timeoutMs: COMMAND_SEQUENCE_LIMIT_MS },
      );
    }
  } catch (error) {
    workerLog.error('An appliance that was reset is not forgotten: ', error);
  }
  return undefined;
}

/** Removes an appliance that is shared with the user. It continues to cook for its owner. */
function* removeSharedAppliance(deviceId: string): Step {
  yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
  yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
  return undefined;
}

interface Outcomes {
  success: () => UnknownAction;
  failed: (failure: PromiseError) => UnknownAction;
  /** Shown after an unexpected error. */
  fallback: PromiseError;
  requestId?: OutcomeMeta['requestId'];
}

/** Runs the steps in order, until one returns an error. */
function* runRemovalSteps(
  appliance: LeavingAppliance,
  steps: Step[],
  { success, failed, fallback, requestId }: Outcomes,
) {
  const meta = { deviceId: appliance.device_id, requestId };
  function* fail(failure: PromiseError, cause: unknown = failure) {
    yield* put(withMeta(failed(failure), meta));
    const { message: error } = getPromiseError(cause);
    logEvent('device.deregistered_failed', { ...appliance, error });
  }
  try {
    for (const step of steps) {
      const stepError = yield* step;
      if (stepError) return yield* fail(stepError);
    }
    yield* put(withMeta(success(), meta));
  } catch (error) {
    workerLog.error('An appliance can not leave: ', error);
    yield* fail(fallback, error);
  }
}

export function* resetDevice({ payload }: ReturnType<typeof actions.resetDevice>) {
  const { requestId, ...reset } = payload;
  const { deviceId } = reset;
  const model_number = yield* select(modelNumberSelector, { deviceId });
  const appliance: LeavingAppliance = { device_id: deviceId, model_number, is_factory_reset: true };
  const steps = [resetAppliance(reset), removeResetAppliance(appliance)];
  yield* runRemovalSteps(appliance, steps, {
    success: actions.resetDeviceSuccess,
    failed: actions.resetDeviceFailed,
    fallback: resetFailure.promiseError,
    requestId,
  });
}

/** Removes an appliance from the account without a reset. A shared appliance is only removed from this phone. */
export function* removeDevice({ payload: { deviceId } }: ReturnType<typeof actions.removeDevice>) {
  const model_number = yield* select(modelNumberSelector, { deviceId });
  const appliance: LeavingAppliance = { device_id: deviceId, model_number };
  const isShared = sharedDeviceRoles.includes(yield* select(deviceRoleSelector, { deviceId }));
  const steps = isShared
    ? [removeSharedAppliance(deviceId)]
    : [endShares(deviceId), removeFromAccount(appliance)];
  yield* runRemovalSteps(appliance, steps, {
    success: actions.removeDeviceSuccess,
    failed: actions.removeDeviceFailed,
    fallback: removalFailure,
  });
}
