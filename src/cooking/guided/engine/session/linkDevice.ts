import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { getReportedSessionId } from '@/base/catalogue/cookerStatus';
import { Errors } from '@/base/errors';
import { awaitFreshState } from '@/devices/protocol/awaitCookerReport';
import { matchReports } from '@/state/access/matchReports';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { isDeviceRunningSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES } from '@/state/guidedCooking/model';
import { linkDeviceLoadingSelector } from '@/state/guidedCooking/selectors';
import { isInRecipeOfOtherPhone } from '@/state/guidedCookingV2/reservedCooker';
import { getCookOwner } from '@/state/process/cookOwner';
import { smartDeviceActionCreators, smartDeviceRequests } from '@/state/smartDevice/actions';
import { requestOrThrow } from '../requestOrThrow';
import { served, serveLatest } from '../serve';
import { traceWork } from '../trace';
import { requireDevice } from './deviceRecord';

interface Link {
  deviceId: string;
  guidedId: string;
}

const linkFailure = (message: string) => ({
  message,
  translationKey: 'errors:guidedCooking.failedToLinkDevice',
});

function* setLink({ deviceId, guidedId }: Link, command: 'link' | 'unlink'): SagaGenerator<void> {
  const device = yield* requireDevice(deviceId);
  const request = { device, command, guidedId };
  yield* requestOrThrow(smartDeviceRequests.sendToDevice, request, linkFailure('Linking to device failed'));
}

/** Links a cooker to a recipe. From then on the cooker's reports include the link. */
export const linkDevice = served(requests.linkDevice, function* ({ deviceId, guidedId }) {
  yield* traceWork('link', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'link'));
  yield* put(actions.updateConnectedDevice({ guidedId, deviceId, isLinkedToGuidedCooking: true }));
  // Removes the alert that asks whether to link the cooker again.
  const alert = { code: GUIDED_COOKING_FAILURE_CODES.GC_UNLINK_WARNING, deviceId, removeFlag: true };
  yield* put(globalErrorActionCreators.processErrorMessage(alert));
});

export const unlinkDevice = served(requests.unlinkDevice, function* ({ deviceId, guidedId }) {
  if (!(yield* awaitFreshState(deviceId))) throw Errors.RequestTimedOut();
  // Keep the cooker linked if another phone's recipe uses it by now.
  if (yield* select(isInRecipeOfOtherPhone, { deviceId })) return;
  yield* traceWork('unlink', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'unlink'));
});

const reLinkDevice = served(requests.reLinkDevice, function* ({ deviceId = '', guidedId = '', recipeId }) {
  const device = yield* requireDevice(deviceId);
  // The user wants the cooker back in the recipe, so end any other cook on it first.
  const isOwn = (yield* select(getCookOwner, { deviceId, guidedId })) === 'recipe';
  if (!isOwn && (yield* select(isDeviceRunningSelector, { deviceId }))) {
    const failure = Errors.RequestFailed().promiseError;
    yield* requestOrThrow(smartDeviceRequests.sendToDevice, { device, command: 'cancel' }, failure);
  }
  yield* requestOrThrow(linkDevice, { deviceId, guidedId, recipeId }, linkFailure('Failed to link device'));
});

/** Whether the cooker reports that it cooks its recipe's step. */
const isInStep = ({ guidedId, sessionId, state }: DeviceRecord): boolean =>
  !!guidedId && getReportedSessionId(state) === String(sessionId);

const { handleNewDevicesData } = smartDeviceActionCreators;
type Report = ReturnType<typeof handleNewDevicesData>['payload'];

/** Returns the cookers that cook a recipe's step without being linked to the recipe. */
const findCookersToLink = ({ devices, prevDevices }: Report) =>
  devices.flatMap((device) => {
    const previous = prevDevices.find(({ device_id }) => device_id === device.device_id);
    return previous?.state !== device.state && isInStep(device) && !device.state?.gc_link
      ? { device, previous }
      : [];
  });

/**
 * Links cookers to their recipe again after a power cut, which makes them forget the link. The app may send the next
 * step before it detects the power cut. Without the link, the step's time wouldn't follow the cooker's stages, and the
 * next power cut wouldn't be reported.
 */
function createRelinkWorker() {
  /** Cookers that the user has taken out of their recipe during a step. They aren't linked again. */
  const released = new Set<string>();
  return function* ({ payload }: { payload: Report }): SagaGenerator<void> {
    for (const { device, previous = {} } of findCookersToLink(payload)) {
      const { device_id: deviceId = '', guidedId = '', recipeId: id } = device;
      if (!isInStep(previous)) released.delete(deviceId);
      else if (previous.state?.gc_link) released.add(deviceId);
      const recipeId = String(id);
      if (released.has(deviceId) || (yield* select(linkDeviceLoadingSelector, { recipeId }))) continue;
      yield* put(actions.linkDevice({ recipeId, guidedId, deviceId }));
    }
  };
}

export function* linkDeviceSaga() {
  yield* takeEvery(
    matchReports(handleNewDevicesData.match, (_state, report) => findCookersToLink(report).length > 0),
    withErrorLogging('error linking a cooker again: ', createRelinkWorker()),
  );
  yield* serveLatest(linkDevice);
  yield* serveLatest(unlinkDevice);
  yield* serveLatest(reLinkDevice);
}
