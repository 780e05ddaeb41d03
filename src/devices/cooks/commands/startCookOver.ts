import { fork, put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getTimerSeconds } from '@/base/catalogue/cookerStatus';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { DAY_MS } from '@/base/time/days';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { CookingSessionCommand, type ProtocolAction } from '@/devices/protocol/actions';
import { awaitFreshState } from '@/devices/protocol/awaitCookerReport';
import { monotonicClock } from '@/platform/monotonicClock';
import { takePayload } from '@/state/access/outcome';
import { saveStateNow } from '@/state/access/saveStateNow';
import { userIdSelector } from '@/state/auth/selectors';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import type { deviceActionCreators } from '@/state/device/actions';
import type { SessionId } from '@/state/device/cookReports';
import {
  deviceNameSelector,
  deviceSelector,
  deviceStateSelector,
  operatingStateSelector,
} from '@/state/device/selectors';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookerProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { ensureCookAlerts } from './ensureCookAlerts';
import { runCommand } from './sessionCommands';
import { awaitCookerState, beginCook, throwIfUpdating } from './startCook';

type Request = ReturnType<typeof deviceActionCreators.startCookOver>;

interface Cook {
  sessionId: SessionId;
  /** The cook's settings when it began. */
  data: NonNullable<CookerProcess['data']>;
}

/**
 * Returns the cook to start again, with its current settings:
 * - A running delay continues, and a delay that is over isn't repeated. So the food is ready as planned.
 * - The session keeps its id, so that users who have joined the cook stay in it.
 * - The same phones are notified.
 */
function* readAgain(deviceId: string, { sessionId, data }: Cook) {
  const { device = {} } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const now = (yield* select(deviceStateSelector, { deviceId })) ?? {};
  const settings = String(now.session_id) === String(sessionId) ? now : data.state;
  const isDelayed = now.operating_state === OPERATING_STATE.DELAY_START;
  const delay_time = isDelayed ? (getTimerSeconds(now, Date.now()) ?? 0) : 0;
  const userId = (yield* select(userIdSelector)) ?? '';
  const { session_id = sessionId, notification_key, notification } = settings;
  return {
    ...getSmartCookerCookPayload({
      device: { state: { ...settings, delay_time } },
      isSessionUUIDSupported: true,
    }),
    session_id,
    notification: notification ?? getNotificationData({ userId, title: device.device_name }),
    ...omitUnset({ notification_key }),
  };
}

const isCookerStopped = (state: RootState, deviceId: string) =>
  operatingStateSelector(state, { deviceId }) === OPERATING_STATE.STOP;

/** Age in ms from which a command isn't sent any more, as the user no longer expects it. */
const COMMAND_EXPIRY_MS = 30_000;

/**
 * Records whether a cook is stopped only to start again. This is stored at once, because the app may be closed before
 * the cook continues.
 */
function* storeHalt(sessionId: SessionId, isHalted: boolean): SagaGenerator<void> {
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: { isHalted } }));
  saveStateNow();
}

/**
 * Informs the user if a cooker is still stopped with the food in it, as soon as it has reported its state. The app
 * doesn't switch the heat on again by itself.
 */
function* showHaltAlert(deviceId: string, sessionId: SessionId): SagaGenerator<void> {
  while (!(yield* awaitFreshState(deviceId)))
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process?.isHalted) return;
  yield* storeHalt(sessionId, false);
  const newsUntil = Date.now() + DAY_MS;
  if (yield* select(isCookerStopped, deviceId))
    yield* put(globalErrorActionCreators.processErrorMessage({ code: 'cook_halted', deviceId, newsUntil }));
}

/** Informs the user of cookers that are still stopped, because the app was closed while it started their cook again. */
export function* showEarlierHaltAlerts(): SagaGenerator<void> {
  for (const [sessionId, { deviceId, isHalted }] of Object.entries(yield* select(uniqueProcessesSelector)))
    if (isHalted && deviceId) yield* fork(showHaltAlert, deviceId, sessionId);
}

/** Starts a cook again. A cooker accepts a new cook's settings only after the old cook was stopped and resumed. */
function* replace(deviceId: string, cook: Cook): SagaGenerator<void> {
  const { sessionId } = cook;
  yield* awaitCookerState(deviceId);
  // Check everything that could refuse the new cook before the cooker stops heating.
  yield* throwIfUpdating(deviceId);
  yield* ensureCookAlerts(deviceId, yield* readAgain(deviceId, cook));
  const pressedAt = monotonicClock.now();
  const wasStanding = yield* select(isCookerStopped, deviceId);
  function* order(action: ProtocolAction) {
    if (monotonicClock.now() - pressedAt > COMMAND_EXPIRY_MS) throw Errors.RequestTimedOut();
    yield* runCommand({ deviceId }, action, { sessionId });
  }
  const { pauseCook, resumeCook } = CookingSessionCommand;
  try {
    if (!wasStanding) {
      yield* storeHalt(sessionId, true);
      yield* order(pauseCook);
    }
    yield* order(resumeCook);
    const data = yield* readAgain(deviceId, cook);
    const start = { deviceId, requestId: data.command, data, notifiesAllPhones: true };
    yield* beginCook(start, CookingSessionCommand.replaceCook);
    const process = { isHalted: false, createdAt: Date.now(), lastWord: undefined };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  } catch (error) {
    try {
      // Return to the state before: cooking or stopped.
      if ((yield* select(isCookerStopped, deviceId)) !== wasStanding)
        yield* order(wasStanding ? pauseCook : resumeCook);
    } catch (restoreError) {
      workerLog.error('startCookOver saga error: ', restoreError);
    }
    yield* spawnUntilSignOut(showHaltAlert, deviceId, sessionId);
    throw error;
  }
}

export function* startCookOver({ payload: { deviceId, sessionId } }: Request): SagaGenerator<void> {
  const { data } = (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
  if (!data) return;
  try {
    yield* replace(deviceId, { sessionId, data });
  } catch (error) {
    workerLog.error('startCookOver saga error: ', error);
    if (getPromiseError(error).code === APP_ERROR.REQUEST_CANCELED) return;
    showCommandFailure(yield* select(deviceNameSelector, { deviceId }));
  }
}
