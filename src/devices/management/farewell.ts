import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { sharedDeviceRoles } from '@/base/catalogue/access';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { WORK_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { logEvent } from '@/platform/analytics';
import { type OutcomeMeta, takeOutcome, withMeta } from '@/state/access/outcome';
import { sendRequest } from '@/state/access/requestFamily';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceNameSelector, deviceRoleSelector, modelNumberSelector } from '@/state/device/selectors';
import { guidedRequests } from '@/state/guidedCooking/actions';
import { isDocumentRecord } from '@/state/guidedCookingV2/record';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showStopByHand } from '@/ui/design/toast/showCommandFailure';
import { deregister, type LeavingAppliance, letGo } from './deregistration';
import { resetFailure } from './factoryReset';
import { processDeviceRemoval } from './removal';
import { removeAllSharedDevices } from './shares';

const removalFailure = Errors.ServerError({
  message: 'Failed to remove. Make sure your phone or tablet is connected to Wi-Fi. Then, try again.',
  translationKey: 'errors:device.failedToRemove',
}).promiseError;

/** Gives why the appliance can't go yet. The steps before it are not undone. */
type Step = SagaGenerator<PromiseError | undefined>;

/** Only when the devices service answers, too: a removal that fails must cost nobody their share. */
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

/** The recipes that it cooks for. */
const findRecipes = (state: RootState, deviceId: string): string[] =>
  Object.values(uniqueProcessesSelector(state)).flatMap((process) =>
    process.deviceId === deviceId && process.guidedId && !isDocumentRecord(process)
      ? (process.recipeId ?? [])
      : [],
  );

/** What heats on without its owner has to be stopped by hand. */
function* endCooks(deviceId: string): SagaGenerator<void> {
  yield* put(actions.cancelAllCooks({ deviceId }));
  const { cancelAllCooksSuccess, cancelAllCooksFailed } = actions;
  const end = yield* takeOutcome(cancelAllCooksSuccess, cancelAllCooksFailed, { deviceId });
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  if (!end.succeeded && !isHub) showStopByHand(yield* select(deviceNameSelector, { deviceId }));
}

/** The account first: after a failure the appliance is still listed here and cooks on, and the person can try again. */
function* leaveAccount(appliance: LeavingAppliance): Step {
  const { device_id: deviceId } = appliance;
  yield* deregister(appliance);
  yield* endCooks(deviceId);
  yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
  return undefined;
}

/** An appliance that was reset is gone for good, with its cooks: nothing that fails from here on is worth another try. */
function* forgetReset(appliance: LeavingAppliance): Step {
  const { device_id: deviceId } = appliance;
  try {
    const recipeIds = yield* select(findRecipes, deviceId);
    yield* letGo(appliance);
    yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
    for (const recipeId of recipeIds) {
      yield* sendRequest(guidedRequests.deleteGuidedSession, { recipeId }, { timeoutMs: WORK_LIMIT_MS });
    }
  } catch (error) {
    workerLog.error('An appliance that was reset is not forgotten: ', error);
  }
  return undefined;
}

/** Somebody else's appliance goes on cooking for its owner. */
function* forgetShared(deviceId: string): Step {
  yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
  yield* processDeviceRemoval({ deviceId, shouldReconnectIot: true });
  return undefined;
}

interface Outcomes {
  success: () => UnknownAction;
  failed: (failure: PromiseError) => UnknownAction;
  /** What the person is told when something breaks. */
  fallback: PromiseError;
  requestId?: OutcomeMeta['requestId'];
}

/** Takes the steps in their order, up to the first that refuses. */
function* takeLeave(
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
      const refusal = yield* step;
      if (refusal) return yield* fail(refusal);
    }
    yield* put(withMeta(success(), meta));
  } catch (error) {
    workerLog.error('An appliance can not leave: ', error);
    yield* fail(fallback, error);
  }
}

/** Resets an appliance to how it left the factory, and takes it off the account. */
export function* resetDevice({ payload }: ReturnType<typeof actions.resetDevice>) {
  const { requestId, ...reset } = payload;
  const { deviceId } = reset;
  const model_number = yield* select(modelNumberSelector, { deviceId });
  const appliance: LeavingAppliance = { device_id: deviceId, model_number, is_factory_reset: true };
  const steps = [resetAppliance(reset), forgetReset(appliance)];
  yield* takeLeave(appliance, steps, {
    success: actions.resetDeviceSuccess,
    failed: actions.resetDeviceFailed,
    fallback: resetFailure.promiseError,
    requestId,
  });
}

/** Takes an appliance off the account as it is, or off the phone when it is somebody else's. */
export function* removeDevice({ payload: { deviceId } }: ReturnType<typeof actions.removeDevice>) {
  const model_number = yield* select(modelNumberSelector, { deviceId });
  const appliance: LeavingAppliance = { device_id: deviceId, model_number };
  const isShared = sharedDeviceRoles.includes(yield* select(deviceRoleSelector, { deviceId }));
  const steps = isShared ? [forgetShared(deviceId)] : [endShares(deviceId), leaveAccount(appliance)];
  yield* takeLeave(appliance, steps, {
    success: actions.removeDeviceSuccess,
    failed: actions.removeDeviceFailed,
    fallback: removalFailure,
  });
}
