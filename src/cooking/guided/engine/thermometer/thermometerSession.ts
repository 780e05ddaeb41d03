import { call, delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { Errors } from '@/base/errors';
import { endReplacedCook } from '@/devices/cooks/commands/cancelCookAndWait';
import { requestCookIds } from '@/devices/cooks/commands/requestCookIds';
import { startRecipeCook } from '@/devices/cooks/commands/startRecipeCook';
import { awaitAlertCategories } from '@/devices/management/alertCategories';
import { awaitOutcome, COMMAND_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { createRequestId } from '@/devices/protocol/createProtocol';
import { i18n } from '@/i18n/i18n';
import { deviceActionCreators } from '@/state/device/actions';
import { recordedTargetTempSelector } from '@/state/device/selectors';
import { displayActiveTimerSelector } from '@/state/globalTimer/selectors';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  futureCookingStateNotificationsSelector,
  setStateRestingTimeNotificationSelector,
} from '@/state/guidedCooking/alertSelectors';
import { isRecipeConnectedSelector } from '@/state/guidedCooking/recipeConnection';
import { subDeviceIdSelector } from '@/state/guidedCooking/selectors';
import {
  hasLastFoodAlertFiredSelector,
  processInSessionSelector,
} from '@/state/guidedCooking/thermometerSelectors';
import { processActionCreators } from '@/state/process/actions';
import { isProbeTaken } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import {
  thermometerRequests as requests,
  type ThermometerStepCommand,
} from '@/state/smartThermometer/actions';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { requestOrThrow } from '../requestOrThrow';
import { GuidedCookingError, served } from '../serve';
import { clearInterruptedCook } from '../session/lostCook';
import { executeOptionalTimer } from '../timers/stepTimers';
import { traceWork } from '../trace';

type GuidedCook = Pick<ThermometerStepCommand, 'deviceId' | 'guidedId'>;

const missing = (translationKey: string) =>
  new GuidedCookingError({ message: 'required data is missing', translationKey });

/** Removes the probe from the recipe, because it has another cook. The user has to choose another probe. */
function* removeProbe(guidedId: string): SagaGenerator<never> {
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
    { kind: 'mustRead' },
  );
  throw Errors.RequestCanceled();
}

/** Starts the probe's cook on the hub, with the alerts of this step and later ones. */
export const startSession = served(requests.startSession, function* ({ deviceId, recipeId, guidedId }) {
  // Do nothing if an earlier attempt has started the cook, but its response came too late.
  if (yield* select(processInSessionSelector, { processId: guidedId })) return;
  const probeAddress = yield* select(subDeviceIdSelector, { guidedId });
  const { [guidedId]: _own, ...others } = yield* select(uniqueProcessesSelector);
  if (isProbeTaken(others, probeAddress)) yield* removeProbe(guidedId);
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
  const error = yield* startRecipeCook({ deviceId, sessionId: guidedId, data });
  if (error) throw error;
  // Store this as soon as the hub has responded. Don't wait for its first report, because it may lose power before
  // that.
  const process = { deviceId, inSession: true, terminateOnFailure: true, finishedSuccessfully: false };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
  yield* clearInterruptedCook(guidedId, deviceId);
});

function* cancel({ deviceId, guidedId }: GuidedCook) {
  const error = yield* endReplacedCook({ deviceId, sessionId: guidedId });
  if (error) throw error;
}

export const cancelSession = served(requests.cancelSession, function* (cook) {
  const { deviceId, guidedId } = cook;
  if (!(yield* select(processInSessionSelector, { processId: guidedId }))) return;
  yield* traceWork('cancelThermometerSession', { deviceId, sessionId: guidedId }, cancel(cook));
});

/** Sends alerts to the hub, and returns whether the hub has confirmed them. */
function* setAlerts(deviceId: string, data: object): SagaGenerator<boolean> {
  const requestId = yield* createRequestId(deviceId);
  const command = 'set-notification/cooking-state';
  const { outcome } = yield* race({
    outcome: awaitOutcome({ deviceId, requestId }),
    sent: call(function* () {
      yield* put(
        deviceActionCreators.deviceSetCommand({ deviceId, requestId, command, data, version: 'v2' }),
      );
      yield* delay(COMMAND_LIMIT_MS);
    }),
  });
  return !!outcome && !outcome.error;
}

/** Lets the hub time how long the food rests. At the end, the hub alerts the user and ends its cook. */
function* startRestOnHub({ deviceId, guidedId }: GuidedCook, translationKey: string) {
  yield* awaitAlertCategories();
  const props = { guidedId, recordedDataId: guidedId };
  const notifications = yield* select(setStateRestingTimeNotificationSelector, props);
  if (!notifications) throw missing(translationKey);
  if (!(yield* setAlerts(deviceId, { session_id: guidedId, notifications }))) {
    // Do nothing if the hub no longer has the cook, since the phone's timer is enough then. The hub was switched off or
    // lost power, and the phone hadn't noticed yet.
    if (!(yield* requestCookIds(deviceId))?.includes(guidedId)) return;
    throw new GuidedCookingError({ message: 'Device responded with non-zero status', translationKey });
  }
  yield* put(
    deviceActionCreators.deviceSetCommand({
      deviceId,
      requestId: yield* createRequestId(deviceId),
      command: 'update-session',
      data: { session_id: guidedId, auto_cancel: true },
      version: 'v2',
    }),
  );
  const process = { terminateOnFailure: false, finishedSuccessfully: false };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId: guidedId, process }));
}

function* rest({ deviceId, recipeId, guidedId }: ThermometerStepCommand) {
  const translationKey = 'errors:smartThermometer.failedToSetRestingTimeCookingNotification';
  // Do nothing if the food is already resting.
  if (yield* select(displayActiveTimerSelector, { guidedId, index: 0 })) return;
  // Whether the hub still has the recipe's cook. If not, the phone's timer is enough. The user may have ended the cook
  // when the food was done, switched the hub off, or jumped here.
  const cook = { processId: guidedId };
  const isWatched = yield* select(processInSessionSelector, cook);
  // Whether the hub has already sent its alert for the food. If not, the alert at the end of the resting time would
  // replace that alert.
  const isFoodAlerted = yield* select(hasLastFoodAlertFiredSelector, cook);
  if (isWatched && isFoodAlerted && (yield* select(isRecipeConnectedSelector, { guidedId }))) {
    yield* startRestOnHub({ deviceId, guidedId }, translationKey);
  }
  yield* requestOrThrow(
    executeOptionalTimer,
    { recipeId },
    { message: 'Failed to execute timer', translationKey },
  );
}

export const setSessionNotificationRestingTime = served(
  requests.setSessionNotificationRestingTime,
  (step) => {
    const { guidedId, recipeId, deviceId, index } = step;
    return traceWork('restingTime', { guidedId, recipeId, deviceId, index }, rest(step));
  },
);
