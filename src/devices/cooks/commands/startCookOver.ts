import { fork, put, type SagaGenerator, select } from 'typed-redux-saga';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getLiveSeconds } from '@/base/catalogue/cookerStatus';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { DAY_MS } from '@/base/time/days';
import { getSmartCookerCookPayload } from '@/devices/cooks/cookerCook';
import { getNotificationData } from '@/devices/cooks/notificationData';
import { CookingSessionCommand, type ProtocolAction } from '@/devices/protocol/actions';
import { awaitNews } from '@/devices/protocol/hearCooker';
import { monotonicClock } from '@/platform/monotonicClock';
import { takePayload } from '@/state/access/outcome';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { userIdSelector } from '@/state/auth/selectors';
import { spawnForPerson } from '@/state/auth/spawnForPerson';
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
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showCommandFailure } from '@/ui/design/toast/showCommandFailure';
import { demandCall } from './demandCall';
import { runCommand } from './sessionCommands';
import { awaitCooker, beginCook, refuseWhileUpdating } from './startCook';

type Request = ReturnType<typeof deviceActionCreators.startCookOver>;

interface Cook {
  sessionId: SessionId;
  /** As it had begun. */
  data: NonNullable<CookProcess['data']>;
}

/**
 * The cook with the settings that it has by now. Its food is to be ready as planned: a delay goes on, and isn't repeated once it is over. It keeps
 * its id, so that whoever has joined it is in the new one, and calls the same phones.
 */
function* readAgain(deviceId: string, { sessionId, data }: Cook) {
  const { device = {} } = (yield* select(deviceSelector, { deviceId })) ?? {};
  const now = (yield* select(deviceStateSelector, { deviceId })) ?? {};
  const settings = String(now.session_id) === String(sessionId) ? now : data.state;
  const isDelayed = now.operating_state === OPERATING_STATE.DELAY_START;
  const delay_time = isDelayed ? (getLiveSeconds(now, Date.now()) ?? 0) : 0;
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

const isStanding = (state: RootState, deviceId: string) =>
  operatingStateSelector(state, { deviceId }) === OPERATING_STATE.STOP;

/** Whoever takes up the phone so much later doesn't mean any more what they had pressed. */
const MEANT_MS = 30_000;

/** Notes that a cook's pot stands only to begin anew: the phone may go out before it does. */
function* noteHalt(sessionId: SessionId, isHalted: boolean): SagaGenerator<void> {
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process: { isHalted } }));
  storeAtOnce();
}

/** Says that a pot still stands with the food in it, once it has told how it is. Nothing heats unasked: somebody has to set it going. */
function* tellHalt(deviceId: string, sessionId: SessionId): SagaGenerator<void> {
  while (!(yield* awaitNews(deviceId)))
    yield* takePayload(wifiActionCreators.notify, (report) => report.deviceId === deviceId);
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process?.isHalted) return;
  yield* noteHalt(sessionId, false);
  const newsUntil = Date.now() + DAY_MS;
  if (yield* select(isStanding, deviceId))
    yield* put(globalErrorActionCreators.processErrorMessage({ code: 'cook_halted', deviceId, newsUntil }));
}

/** The phone may have gone out while a pot stood. */
export function* tellEarlierHalts(): SagaGenerator<void> {
  for (const [sessionId, { deviceId, isHalted }] of Object.entries(yield* select(uniqueProcessesSelector)))
    if (isHalted && deviceId) yield* fork(tellHalt, deviceId, sessionId);
}

/** A cooker takes the settings of a new cook once the old one has been stopped and set going again. */
function* replace(deviceId: string, cook: Cook): SagaGenerator<void> {
  const { sessionId } = cook;
  yield* awaitCooker(deviceId);
  // What can refuse the new cook is asked before the food stands without heat.
  yield* refuseWhileUpdating(deviceId);
  yield* demandCall(deviceId, yield* readAgain(deviceId, cook));
  const pressedAt = monotonicClock.now();
  const wasStanding = yield* select(isStanding, deviceId);
  function* order(action: ProtocolAction) {
    if (monotonicClock.now() - pressedAt > MEANT_MS) throw Errors.RequestTimedOut();
    yield* runCommand({ deviceId }, action, { sessionId });
  }
  const { pauseCook, resumeCook } = CookingSessionCommand;
  try {
    if (!wasStanding) {
      yield* noteHalt(sessionId, true);
      yield* order(pauseCook);
    }
    yield* order(resumeCook);
    const data = yield* readAgain(deviceId, cook);
    const start = { deviceId, requestId: data.command, data, callsAllPhones: true };
    yield* beginCook(start, CookingSessionCommand.replaceCook);
    const process = { isHalted: false, createdAt: Date.now(), lastWord: undefined };
    yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
  } catch (error) {
    try {
      // The food cooks on, or stands, as before.
      if ((yield* select(isStanding, deviceId)) !== wasStanding)
        yield* order(wasStanding ? pauseCook : resumeCook);
    } catch (refusal) {
      workerLog.error('startCookOver saga error: ', refusal);
    }
    yield* spawnForPerson(tellHalt, deviceId, sessionId);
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
