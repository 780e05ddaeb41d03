import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { getReportedCook } from '@/base/catalogue/cookerStatus';
import { Errors } from '@/base/errors';
import { awaitNews } from '@/devices/protocol/hearCooker';
import { concerning } from '@/state/access/concerning';
import { guarded } from '@/state/access/guarded';
import { isDeviceRunningSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { GUIDED_COOKING_FAILURE_CODES } from '@/state/guidedCooking/model';
import { linkDeviceLoadingSelector } from '@/state/guidedCooking/selectors';
import { isInOtherRecipe } from '@/state/guidedCookingV2/heldCooker';
import { whoseCook } from '@/state/process/whose';
import { smartDeviceActionCreators, smartDeviceRequests } from '@/state/smartDevice/actions';
import { demand } from '../demand';
import { served, serveLatest } from '../serve';
import { traced } from '../trace';
import { findDevice } from './deviceRecord';

interface Link {
  deviceId: string;
  guidedId: string;
}

const linkFailure = (message: string) => ({
  message,
  translationKey: 'errors:guidedCooking.failedToLinkDevice',
});

function* setLink({ deviceId, guidedId }: Link, command: 'link' | 'unlink'): SagaGenerator<void> {
  const device = yield* findDevice(deviceId);
  const request = { device, command, guidedId };
  yield* demand(smartDeviceRequests.sendToDevice, request, linkFailure('Linking to device failed'));
}

/** The cooker works for a recipe from then on, and says so. */
export const linkDevice = served(requests.linkDevice, function* ({ deviceId, guidedId }) {
  yield* traced('link', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'link'));
  yield* put(actions.updateConnectedDevice({ guidedId, deviceId, isLinkedToGuidedCooking: true }));
  // Nobody has to be asked any more whether it shall come back.
  const question = { code: GUIDED_COOKING_FAILURE_CODES.GC_UNLINK_WARNING, deviceId, removeFlag: true };
  yield* put(globalErrorActionCreators.processErrorMessage(question));
});

export const unlinkDevice = served(requests.unlinkDevice, function* ({ deviceId, guidedId }) {
  if (!(yield* awaitNews(deviceId))) throw Errors.RequestTimedOut();
  // Another phone's has it by now.
  if (yield* select(isInOtherRecipe, { deviceId })) return;
  yield* traced('unlink', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'unlink'));
});

const reLinkDevice = served(requests.reLinkDevice, function* ({ deviceId = '', guidedId = '', recipeId }) {
  const device = yield* findDevice(deviceId);
  // A person who wants the recipe back wants what took its place to end.
  const isOwn = (yield* select(whoseCook, { deviceId, guidedId })) === 'recipe';
  if (!isOwn && (yield* select(isDeviceRunningSelector, { deviceId }))) {
    const failure = Errors.RequestFailed().promiseError;
    yield* demand(smartDeviceRequests.sendToDevice, { device, command: 'cancel' }, failure);
  }
  yield* demand(linkDevice, { deviceId, guidedId, recipeId }, linkFailure('Failed to link device'));
});

/** By what it says itself. */
const isInStep = ({ guidedId, sessionId, state }: DeviceRecord): boolean =>
  !!guidedId && getReportedCook(state) === String(sessionId);

const { handleNewDevicesData } = smartDeviceActionCreators;
type Report = ReturnType<typeof handleNewDevicesData>['payload'];

/** The cookers that cook a recipe's step and don't know the recipe. */
const findUnaware = ({ devices, prevDevices }: Report) =>
  devices.flatMap((device) => {
    const previous = prevDevices.find(({ device_id }) => device_id === device.device_id);
    return previous?.state !== device.state && isInStep(device) && !device.state?.gc_link
      ? { device, previous }
      : [];
  });

/**
 * A cooker forgets its recipe with its power, and may be sent the next step before anybody has heard of that. It has to know the
 * recipe again: else its stages don't lead the step's time, and nobody is told when its power goes once more.
 */
function followUnaware() {
  /** Somebody has taken them out of the recipe in the middle of a step. */
  const released = new Set<string>();
  return function* ({ payload }: { payload: Report }): SagaGenerator<void> {
    for (const { device, previous = {} } of findUnaware(payload)) {
      const { device_id: deviceId = '', guidedId = '', recipeId: id } = device;
      if (!isInStep(previous)) released.delete(deviceId);
      else if (previous.state?.gc_link) released.add(deviceId);
      const recipeId = String(id);
      if (released.has(deviceId) || (yield* select(linkDeviceLoadingSelector, { recipeId }))) continue;
      yield* put(actions.linkDevice({ recipeId, guidedId, deviceId }));
    }
  };
}

/** Brings a cooker into a recipe and out of it. */
export function* linkDeviceSaga() {
  yield* takeEvery(
    concerning(handleNewDevicesData.match, (_state, report) => findUnaware(report).length > 0),
    guarded('error linking a cooker again: ', followUnaware()),
  );
  yield* serveLatest(linkDevice);
  yield* serveLatest(unlinkDevice);
  yield* serveLatest(reLinkDevice);
}
