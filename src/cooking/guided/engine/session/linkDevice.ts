import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { isDeviceRunningSelector } from '@/state/device/selectors';
import { guidedCookingActions as actions, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { smartDeviceRequests } from '@/state/smartDevice/actions';
import { demand } from '../demand';
import { serveLatest } from '../serve';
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
function* linkDevice({ deviceId, guidedId }: Link) {
  yield* traced('link', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'link'));
  yield* put(actions.updateConnectedDevice({ guidedId, deviceId, isLinkedToGuidedCooking: true }));
}

function* unlinkDevice({ deviceId, guidedId }: Link) {
  yield* traced('unlink', { deviceId, guidedId }, setLink({ deviceId, guidedId }, 'unlink'));
}

function* reLinkDevice({ deviceId = '', guidedId = '', recipeId }: Partial<Link> & { recipeId?: string }) {
  const device = yield* findDevice(deviceId);
  // Whoever wants the recipe back wants what took its place to end.
  if (yield* select(isDeviceRunningSelector, { deviceId })) {
    const failure = Errors.RequestFailed().promiseError;
    yield* demand(smartDeviceRequests.sendToDevice, { device, command: 'cancel' }, failure);
  }
  yield* demand(requests.linkDevice, { deviceId, guidedId, recipeId }, linkFailure('Failed to link device'));
}

/** Brings a cooker into a recipe and out of it. */
export function* linkDeviceSaga() {
  yield* serveLatest(requests.linkDevice, linkDevice);
  yield* serveLatest(requests.unlinkDevice, unlinkDevice);
  yield* serveLatest(requests.reLinkDevice, reLinkDevice);
}
