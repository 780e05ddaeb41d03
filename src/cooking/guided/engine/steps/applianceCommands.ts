/*
 * Carries out a recipe's requests to stop, pause or resume its appliance. Stopping takes a
 * different path for thermometers, cookers and ovens, while pausing and resuming share one worker.
 * Before a cooker is stopped or an appliance is paused, a report is awaited, because the owner of
 * the running cook decides whether the command may be sent. Failures are thrown with a
 * translatable message, and for pausing and resuming a toast shows them as well.
 */
import { select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { endReplacedCook } from '@/devices/cooks/commands/cancelCookAndWait';
import { storeCancellation } from '@/devices/cooks/storeCancellation';
import { awaitCookerReport } from '@/devices/protocol/awaitCookerReport';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import { type GuidedRequest, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { sessionIdSelector } from '@/state/guidedCooking/selectors';
import { getCookOwner } from '@/state/process/cookOwner';
import { smartDeviceRequests } from '@/state/smartDevice/actions';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { requireDevice } from '../session/deviceRecord';
import { withFailureToast } from '../showRecipeCommandFailure';
import { cancelSession } from '../thermometer/thermometerSession';

const describe = (message: string, key: string) => ({
  message,
  translationKey: `errors:guidedCooking.${key}`,
});

/** Ends the cook on the recipe's appliance. The recipe itself continues. */
export const cancelDevice = served(requests.cancelDevice, function* ({ deviceId, guidedId }) {
  const device = yield* select(deviceSelector, { deviceId });
  if (!device || !guidedId) throw new GuidedCookingError(describe('Missing data', 'missingData'));
  // A model that is in none of the three lists falls through: nothing is sent, and the request
  // succeeds.
  const model = device.device?.model_number ?? '';
  const failure = describe('Stopping device failed', 'stopDeviceFailed');
  if (thermometerTypes.includes(model)) {
    const probeFailure = describe('Cancel device failed', 'cancelDeviceFailed');
    yield* requestOrThrow(cancelSession, { deviceId, guidedId }, probeFailure);
  } else if (smartCookerTypes.includes(model)) {
    // A cooker would end whatever it cooks, so first find out whose cook it is.
    yield* awaitCookerReport(deviceId);
    // Without a known owner the command is still sent. If the cook belongs to somebody else, the
    // worker returns without an error, so the caller can go on as after a successful stop.
    const owner = yield* select(getCookOwner, { deviceId, guidedId });
    if (owner && owner !== 'recipe') return;
    const sessionId = (yield* select(sessionIdSelector, { guidedId })) ?? '';
    // Store the cancellation only if the cooker can be reached. An offline cooker doesn't receive the command, so a
    // later end of its cook has another reason.
    if (yield* select(isReachableSelector, { deviceId })) yield* storeCancellation(sessionId);
    // The cancellation has to be stored before this, so that it is already there when the cooker
    // reports the end of its cook.
    yield* requestOrThrow(smartDeviceRequests.sendToDevice, { device, command: 'cancel' }, failure);
  } else if (smartToafTypes.includes(model)) {
    // `endReplacedCook` hands back its error instead of throwing it, so the failure is raised
    // here. Otherwise the request would count as successful.
    const error = yield* endReplacedCook({ deviceId, sessionId: guidedId });
    if (!error) return;
    workerLog.error('cancelDevice: the oven goes on:', error);
    throw new GuidedCookingError(failure);
  }
});

const createPauseWorker = (command: 'pause' | 'resume', failure: ReturnType<typeof describe>) =>
  function* ({ deviceId }: GuidedRequest<'pauseDevice'>) {
    // Don't pause other users' cooks. Resuming them is allowed, because an alert offers to resume a paused cook.
    if (command === 'pause') {
      // The owner is read from the state, so the report has to come first: another phone may have
      // started a cook since the last one.
      yield* awaitCookerReport(deviceId);
      if ((yield* select(getCookOwner, { deviceId })) === 'others') throw new GuidedCookingError(failure);
    }
    const device = yield* requireDevice(deviceId);
    yield* requestOrThrow(smartDeviceRequests.sendToDevice, { device, command }, failure);
  };

const pauseDevice = served(
  requests.pauseDevice,
  withFailureToast(createPauseWorker('pause', describe('Pausing device failed', 'failedToPauseDevice'))),
);
const resumeDevice = served(
  requests.resumeDevice,
  withFailureToast(createPauseWorker('resume', describe('Resuming device failed', 'failedToResumeDevice'))),
);

export function* applianceCommandSaga() {
  yield* serveLatest(cancelDevice);
  yield* serveLatest(pauseDevice);
  yield* serveLatest(resumeDevice);
}
