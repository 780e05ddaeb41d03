import { select } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { endStepCook } from '@/devices/cooks/commands/cancelCookAndWait';
import { noteCancel } from '@/devices/cooks/noteCancel';
import { hearCooker } from '@/devices/protocol/hearCooker';
import { isReachableSelector } from '@/state/device/reachability';
import { deviceSelector } from '@/state/device/selectors';
import { type GuidedRequest, guidedRequests as requests } from '@/state/guidedCooking/actions';
import { sessionIdSelector } from '@/state/guidedCooking/selectors';
import { whoseCook } from '@/state/process/whose';
import { smartDeviceRequests } from '@/state/smartDevice/actions';
import { demand } from '../demand';
import { GuidedCookingError, served, serveLatest } from '../serve';
import { findDevice } from '../session/deviceRecord';
import { tellingRefusal } from '../tellRefusal';
import { cancelSession } from '../thermometer/thermometerSession';

const describe = (message: string, key: string) => ({
  message,
  translationKey: `errors:guidedCooking.${key}`,
});

/** The recipe goes on; only what its appliance cooks for it ends. */
export const cancelDevice = served(requests.cancelDevice, function* ({ deviceId, guidedId }) {
  const device = yield* select(deviceSelector, { deviceId });
  if (!device || !guidedId) throw new GuidedCookingError(describe('Missing data', 'missingData'));
  const model = device.device?.model_number ?? '';
  const failure = describe('Stopping device failed', 'stopDeviceFailed');
  if (thermometerTypes.includes(model)) {
    const ofProbe = describe('Cancel device failed', 'cancelDeviceFailed');
    yield* demand(cancelSession, { deviceId, guidedId }, ofProbe);
  } else if (smartCookerTypes.includes(model)) {
    // It would end whatever it has, also somebody else's dinner.
    yield* hearCooker(deviceId);
    const owner = yield* select(whoseCook, { deviceId, guidedId });
    if (owner && owner !== 'recipe') return;
    const sessionId = (yield* select(sessionIdSelector, { guidedId })) ?? '';
    // One that is away hears nothing, and whatever ends its cook then is somebody else's wish.
    if (yield* select(isReachableSelector, { deviceId })) yield* noteCancel(sessionId);
    yield* demand(smartDeviceRequests.sendToDevice, { device, command: 'cancel' }, failure);
  } else if (smartToafTypes.includes(model)) {
    const error = yield* endStepCook({ deviceId, sessionId: guidedId });
    if (!error) return;
    workerLog.error('cancelDevice: the oven goes on:', error);
    throw new GuidedCookingError(failure);
  }
});

const tellCooker = (command: 'pause' | 'resume', failure: ReturnType<typeof describe>) =>
  function* ({ deviceId }: GuidedRequest<'pauseDevice'>) {
    // Somebody else's cook goes on here by what an alert offers, and pauses only there.
    if (command === 'pause') {
      yield* hearCooker(deviceId);
      if ((yield* select(whoseCook, { deviceId })) === 'others') throw new GuidedCookingError(failure);
    }
    const device = yield* findDevice(deviceId);
    yield* demand(smartDeviceRequests.sendToDevice, { device, command }, failure);
  };

const pauseDevice = served(
  requests.pauseDevice,
  tellingRefusal(tellCooker('pause', describe('Pausing device failed', 'failedToPauseDevice'))),
);
const resumeDevice = served(
  requests.resumeDevice,
  tellingRefusal(tellCooker('resume', describe('Resuming device failed', 'failedToResumeDevice'))),
);

/** Stops and pauses what appliances cook for recipes. */
export function* applianceCommandSaga() {
  yield* serveLatest(cancelDevice);
  yield* serveLatest(pauseDevice);
  yield* serveLatest(resumeDevice);
}
