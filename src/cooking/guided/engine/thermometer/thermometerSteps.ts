import { call, delay, put, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { APP_ERROR } from '@/base/errors';
import { workerLog } from '@/base/log';
import type { TableOf } from '@/base/tableOf';
import { awaitFreshReadings } from '@/devices/management/freshReadings';
import { logEvent } from '@/platform/analytics';
import { takePayload } from '@/state/access/outcome';
import { type RequestActionFamily, sendRequest } from '@/state/access/requestActionFamily';
import { deviceActionCreators } from '@/state/device/actions';
import { probeSelector } from '@/state/device/probeSelectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { guidedCookingActions } from '@/state/guidedCooking/actions';
import {
  GUIDED_COOKING_THERMOMETER_COMMANDS as COMMANDS,
  UpdateTopLevelValueStatusEnum as Question,
  UpdateTopLevelKeys,
} from '@/state/guidedCooking/model';
import {
  foregroundRecipeIdSelector,
  recipeSelector,
  subDeviceIdSelector,
} from '@/state/guidedCooking/selectors';
import { probeDataSelector } from '@/state/guidedCooking/thermometerSelectors';
import {
  thermometerRequests as requests,
  type ThermometerStepCommand,
} from '@/state/smartThermometer/actions';
import { donenessDataSelector } from '../../drawers/doneness';
import { GuidedCookingError, served, serveEvery, serveLatest } from '../serve';
import { postHistory } from '../session/postHistory';
import { cancelSession, setSessionNotificationRestingTime, startSession } from './thermometerSession';

const FAILED = {
  message: 'Failed to process thermometer action',
  translationKey: 'errors:smartThermometer.failedToProcessThermometerAction',
};
const fail = (failure: { message: string; code?: string }) =>
  new GuidedCookingError({ ...FAILED, ...failure });

const record = (guidedId: string, data: RecordedDataEntry) =>
  put(
    deviceActionCreators.registerRecordedData({
      id: guidedId,
      data: { cookingCategory: COOKING_CATEGORY.GUIDED_COOKING, ...data },
    }),
  );

/** Stores the probe's readings before the food cooks. */
const recordProbeData = served(requests.recordProbeData, function* ({ deviceId, guidedId, index }) {
  const probeAddress = yield* select(subDeviceIdSelector, { guidedId });
  yield* awaitFreshReadings(deviceId, probeAddress);
  const probe = yield* select(probeSelector, { probeAddress });
  const names = yield* select(probeDataSelector, { guidedId, index });
  if (!probeAddress || !probe || !names) throw fail({ message: 'missing required data' });
  const readings = Object.entries(probe).filter(([name]) => names.includes(name));
  yield* record(guidedId, Object.fromEntries(readings));
});

const updateDrawer = (value: (typeof Question)[keyof typeof Question]) =>
  put(
    guidedCookingActions.updateTopLevelValueByKey({
      key: UpdateTopLevelKeys.DonenessDrawerUpdateRequest,
      value,
    }),
  );

/** Returns the index of the doneness level that the user chooses. */
function* requestDoneness(recipeId: string): SagaGenerator<number> {
  // Don't ask if the user has left the recipe's page. Another recipe's page would offer its own levels.
  if ((yield* select(foregroundRecipeIdSelector)) !== recipeId) {
    throw fail({ code: APP_ERROR.REQUEST_CANCELED, message: 'Nobody is there to choose doneness' });
  }
  yield* updateDrawer(Question.Waiting);
  const { value } = yield* takePayload(
    guidedCookingActions.updateTopLevelValueByKey,
    ({ key, value: answer }) =>
      key === UpdateTopLevelKeys.DonenessDrawerUpdateRequest &&
      (typeof answer === 'number' || answer === Question.Canceled),
  );
  if (typeof value === 'number') return value;
  throw fail({ code: APP_ERROR.REQUEST_CANCELED, message: 'User did not choose doneness' });
}

/** Time for the drawer to show the choice before the recipe advances. */
const CHOICE_SHOWN_MS = 700;

const setDoneness = served(requests.setDoneness, function* ({ deviceId, recipeId, guidedId }) {
  const options = yield* select(donenessDataSelector, { guidedId });
  if (!options) throw fail({ message: 'doneness data does not exist' });
  const option = options[options.length === 1 ? 0 : yield* requestDoneness(recipeId)];
  if (!option) throw fail({ message: 'invalid index for doneness' });
  // End the cook that the hub may have started with an earlier choice, if its response was lost.
  yield* cancelSession.worker({ deviceId, guidedId });
  const { name: doneness, target_temp, remove_temp } = option;
  yield* record(guidedId, { doneness, numDonenessData: options.length, remove_temp, target_temp });
  yield* updateDrawer(Question.Initial);
  const recipe = yield* select(recipeSelector, { guidedId });
  logEvent('gc.doneness.set', {
    recipe_id: recipeId,
    recipe_name: recipe?.name ?? '',
    session_id: guidedId,
    value: doneness,
  });
  yield* delay(CHOICE_SHOWN_MS);
  if (!recipe) return;
  const probeAddress = yield* select(subDeviceIdSelector, { guidedId });
  // Set `isRepeated`, because the history may already have this cook. Users choose again after a refused step, or if
  // the app was closed before it had stored their choice.
  yield* postHistory({
    recipe,
    deviceId,
    sessionId: guidedId,
    targetTemp: target_temp,
    probeAddress,
    isRepeated: true,
  });
});

/** Does nothing, because the hub gets these alerts with the start of the cook. */
const skipCommand = ({ command, index }: ThermometerStepCommand) =>
  call([workerLog, workerLog.info], 'sent with the start:', command, index);

type Command = (typeof COMMANDS)[keyof typeof COMMANDS];

/** The request for each of a step's commands, and its timeout. No timeout if the user has to answer. */
const steps: TableOf<Command, [family: RequestActionFamily<ThermometerStepCommand>, timeoutMs?: number]> = {
  [COMMANDS.RECORD_PROBE_DATA]: [recordProbeData, 8000],
  [COMMANDS.SET_DONENESS]: [setDoneness],
  [COMMANDS.START_SESSION]: [startSession, 25_000],
  [COMMANDS.SET_SESSION_NOTIFICATION_AMBIENT]: [requests.setSessionNotificationAmbient, 25_000],
  [COMMANDS.SET_COOKING_STATE_NOTIFICATION]: [requests.setCookingStateNotification, 25_000],
  [COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME]: [setSessionNotificationRestingTime, 25_000],
};

export const handleThermometerAction = served(requests.handleThermometerAction, function* (step) {
  const [family, timeoutMs] = steps[step.command] ?? [];
  if (!family) throw fail({ message: FAILED.message });
  const outcome = yield* sendRequest(family, step, { timeoutMs });
  if (!outcome) {
    throw fail({ code: APP_ERROR.REQUEST_TIMED_OUT, message: 'Handle thermometer action timed out' });
  }
  if (outcome.succeeded) return;
  const { code } = outcome.payload;
  throw code === APP_ERROR.REQUEST_CANCELED
    ? fail({ code, message: 'Canceled thermometer action' })
    : fail({ message: FAILED.message });
});

/** Runs the probe commands of guided recipes. */
export function* smartThermometerSaga() {
  yield* serveEvery(handleThermometerAction);
  yield* serveEvery(recordProbeData);
  yield* serveEvery(setDoneness);
  yield* serveLatest(startSession);
  yield* serveLatest(cancelSession);
  yield* serveEvery(served(requests.setSessionNotificationAmbient, skipCommand));
  yield* serveEvery(served(requests.setCookingStateNotification, skipCommand));
  yield* serveLatest(setSessionNotificationRestingTime);
}
