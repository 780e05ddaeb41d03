import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { askForCooks } from '@/devices/cooks/commands/askForCooks';
import { endStepCook } from '@/devices/cooks/commands/cancelCookAndWait';
import { startAndWait } from '@/devices/cooks/commands/startAndWait';
import { awaitAlertCategories } from '@/devices/management/alertCategories';
import { awaitOutcome, ORDER_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { drawRequestId } from '@/devices/protocol/createProtocol';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { recordedTargetTempSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  futureCookingStateNotificationsSelector,
  setStateRestingTimeNotificationSelector,
} from '@/state/guidedCooking/alertSelectors';
import { isRecipeHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import { isFoodCalledSelector, processInSessionSelector } from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { thermometerRequests as requests, type ThermometerStep } from '@/state/smartThermometer/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { demand } from '../demand';
import { GuidedCookingError, served } from '../serve';
import { takeBackLostCook } from '../session/lostCook';
import { executeOptionalTimer } from '../timers/stepTimers';
import { traced } from '../trace';

type GuidedCook = Pick<ThermometerStep, 'deviceId' | 'guidedId'>;

const missing = (translationKey: string) =>
  new GuidedCookingError({ message: 'required data is missing', translationKey });

/** Something else cooks by the recipe's probe: somebody has to choose another. */
function* letProbeGo(guidedId: string): SagaGenerator<never> {
  yield* put(guidedCookingActions.updateGuidedSession({ guidedId, data: { connectedDevices: {} } }));
  const names = { deviceType: i18n.t('common:deviceShortName.ST') };
  modalPortal.show(
    'InfoModal',
    {
      title: i18n.t('portal:statusModal.notAvailable', names),
      description: i18n.t('portal:statusModal.notAvailableDescription', names),
      size: 'small',
      buttons: [{ text: i18n.t('portal:statusModal.gotIt'), closeOnPress: true }],
    },
    { kind: 'unasked' },
  );
  throw Errors.RequestCanceled();
}

/** The probe's cook on the hub, with the alerts of this step and the later ones. */
export const startSession = served(requests.startSession, function* ({ deviceId, recipeId, guidedId }) {
  // A try whose answer came too late has begun it.
  if (yield* select(processInSessionSelector, { processId: guidedId })) return;
  const probeAddress = yield* select(subDeviceIdSelector, { guidedId });
  const { [guidedId]: _own, ...others } = yield* select(uniqueProcessesSelector);
  if (isProbeTaken(others, probeAddress)) yield* letProbeGo(guidedId);
  yield* awaitAlertCategories();
  const props = { guidedId, recordedDataId: guidedId };
  const targetTemp = yield* select(recordedTargetTempSelector, props);
  const rules = yield* select(futureCookingStateNotificationsSelector, props);
  if (!targetTemp || !rules) throw missing('errors:smartThermometer.failedToStartSession');
  const data = {
    probe_address: probeAddress,
    target_temp: targetTemp,
    cooking_category: COOKING_CATEGORY.GUIDED_COOKING,
    recipe_id: recipeId,
    guided_id: guidedId,
    sessionId: guidedId,
    auto_cancel: false,
    cooking_state_notifications: rules,
  };
  const error = yield* startAndWait({ deviceId, sessionId: guidedId, data });
  if (error) throw error;
  // By the hub's answer: its power may go before it reports the cook.
  const process = { deviceId, inSession: true, terminateOnFailure: true, finishedSuccessfully: false };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
  yield* takeBackLostCook(guidedId, deviceId);
});

function* cancel({ deviceId, guidedId }: GuidedCook) {
  const error = yield* endStepCook({ deviceId, sessionId: guidedId });
  if (error) throw error;
}

export const cancelSession = served(requests.cancelSession, function* (cook) {
  const { deviceId, guidedId } = cook;
  if (!(yield* select(processInSessionSelector, { processId: guidedId }))) return;
  yield* traced('cancelThermometerSession', { deviceId, sessionId: guidedId }, cancel(cook));
});

/** Gives the hub's own word that it has taken the alerts. */
function* setAlerts(deviceId: string, data: object): SagaGenerator<boolean> {
  const requestId = yield* drawRequestId(deviceId);
  const command = 'set-notification/cooking-state';
  const { outcome } = yield* race({
    outcome: awaitOutcome({ deviceId, requestId }),
    sent: call(function* () {
      yield* put(
        deviceActionCreators.deviceSetCommand({ deviceId, requestId, command, data, version: 'v2' }),
      );
      yield* delay(ORDER_LIMIT_MS);
    }),
  });
  return !!outcome && !outcome.error;
}

/** When the food has rested the hub says so, and its cook is over. */
function* restAtHub({ deviceId, guidedId }: GuidedCook, translationKey: string) {
  yield* awaitAlertCategories();
  const props = { guidedId, recordedDataId: guidedId };
  const notifications = yield* select(setStateRestingTimeNotificationSelector, props);
  if (!notifications) throw missing(translationKey);
  if (!(yield* setAlerts(deviceId, { session_id: guidedId, notifications }))) {
    // It was switched off or lost its power, and the phone hasn't heard of that yet.
    if (!(yield* askForCooks(deviceId))?.includes(guidedId)) return;
    throw new GuidedCookingError({ message: 'Device responded with non-zero status', translationKey });
  }
  yield* put(
    deviceActionCreators.deviceSetCommand({
      deviceId,
      requestId: yield* drawRequestId(deviceId),
      command: 'update-session',
      data: { session_id: guidedId, auto_cancel: true },
      version: 'v2',
    }),
  );
  const process = { terminateOnFailure: false, finishedSuccessfully: false };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
}

function* rest({ deviceId, recipeId, guidedId }: ThermometerStep) {
  const translationKey = 'errors:smartThermometer.failedToSetRestingTimeCookingNotification';
  // The food rests already.
  if (yield* select(displayActiveTimerSelector, { guidedId, index: 0 })) return;
  // Somebody may have ended the hub's cook when the food was done, switched the hub off, or jumped here. Then the phone's timer is enough.
  const cook = { processId: guidedId };
  const isWatched = yield* select(processInSessionSelector, cook);
  // Its alerts would take the place of the call that is still to come.
  const isCalled = yield* select(isFoodCalledSelector, cook);
  if (isWatched && isCalled && (yield* select(isRecipeHeardSelector, { guidedId }))) {
    yield* restAtHub({ deviceId, guidedId }, translationKey);
  }
  yield* demand(executeOptionalTimer, { recipeId }, { message: 'Failed to execute timer', translationKey });
}

export const setSessionNotificationRestingTime = served(
  requests.setSessionNotificationRestingTime,
  (step) => {
    const { guidedId, recipeId, deviceId, index } = step;
    return traced('restingTime', { guidedId, recipeId, deviceId, index }, rest(step));
  },
);
