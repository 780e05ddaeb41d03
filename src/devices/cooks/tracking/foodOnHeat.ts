import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { isProbeOverheat } from '@/base/catalogue/probeReadings';
import { isRecent } from '@/base/time/isRecent';
import { remindOfRemoval } from '@/devices/alerts/notices/cookNotices';
import { matchReports } from '@/state/access/matchReports';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { probeSelector } from '@/state/device/probeSelectors';
import { processActionCreators as actions } from '@/state/process/actions';
import { getUnconfirmedAlertTemp, hasFiredAllAlerts, isDone, isStillOnHeat } from '@/state/process/cookEnd';
import { getCookOwner } from '@/state/process/cookOwner';
import { isProbeOutsideFood } from '@/state/process/foodPeak';
import { getProbeSession } from '@/state/process/probeCooks';
import {
  sessionDetailBySessionIdSelector,
  sessionDetailsSelector,
  uniqueProcessesSelector,
} from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/**
 * After its last alert a hub is silent. Five minutes later it closes the cook, even if the food is still on the heat.
 * Its probes continue to measure, so the app reminds the user until the food is off the heat.
 */

/**
 * Whether a probe is in food that is still on the heat. `alertTemp` is the temperature at which the hub alerted. A
 * probe in its dock doesn't count, as it may still have old readings.
 */
function isProbeOnHeat(state: RootState, probeAddress: string | undefined, alertTemp: number): boolean {
  const probe = probeSelector(state, { probeAddress });
  return !!probe && !probe.dock_number && !probe.is_sensor_fail && isStillOnHeat(probe, alertTemp);
}

/** Whether food is still on the heat after its hub's alert to remove it. */
export function isLeftOnHeat(state: RootState, process: HubProcess): boolean {
  const alertTemp = getUnconfirmedAlertTemp(process);
  return alertTemp !== undefined && isProbeOnHeat(state, process.probe_address, alertTemp);
}

/** Whether the user has left food on the heat after its hub's last alert. Only for cooks without a recipe. */
function isIgnored(state: RootState, process: HubProcess): boolean {
  const { sessionId, type } = process;
  if (type === COOKING_CATEGORY.GUIDED_COOKING || !hasFiredAllAlerts(process) || isDone(process))
    return false;
  // If there is a summary, the food was off the heat before. The probe is hot for another reason, for example because
  // it is being washed.
  if (sessionDetailBySessionIdSelector(state, { sessionId })?.showCookSummary) return false;
  return !isProbeOutsideFood(process) && isLeftOnHeat(state, process);
}

interface AtProbe {
  probeAddress: string;
}

/** Returns the food that was still on the heat when the hub closed the cook of this probe. */
const findLeftFood = (state: RootState, { probeAddress }: AtProbe) =>
  Object.values(sessionDetailsSelector(state)).find(
    ({ subDeviceId, isOnHeat }) => isOnHeat && subDeviceId === probeAddress,
  );

function findIgnoredFood(state: RootState, { probeAddress }: AtProbe) {
  const process = getProbeSession(uniqueProcessesSelector(state), probeAddress);
  return process && isIgnored(state, process) ? process : undefined;
}

/** Time between two reminders, in ms. Hubs repeat their alerts at the same pace. */
const REPEAT_MS = 60_000;
/**
 * Drop of the air temperature since the last reminder, in °F, from which the probe counts as off the grill. The
 * reminders then stop, without waiting for the minutes that the probe takes to cool down completely.
 */
const COOLING = 20;

/**
 * For each cook, by its id: when the user was last reminded, and how hot the air was then. The first entry is made
 * without a reminder.
 */
const reminders = new Map<string, { at: number; air: number }>();

function* remind(sessionId: string, { probeAddress }: AtProbe) {
  const { ambient_temp: air = 0 } = (yield* select(probeSelector, { probeAddress })) ?? {};
  const last = reminders.get(sessionId);
  const now = Date.now();
  if (isRecent(last?.at, REPEAT_MS, now)) return;
  reminders.set(sessionId, { at: now, air });
  // No reminder yet: the hub has just sent its alert, or the user has just opened the app after a while.
  if (!last || !isRecent(last.at, 2 * REPEAT_MS, now) || air < last.air - COOLING) return;
  if ((yield* select(getCookOwner, { deviceId: undefined, sessionId })) !== 'phone') return;
  if ((yield* select(userNotificationSettingsSelector)).cooking === false) return;
  yield* remindOfRemoval({ sessionId, probeAddress });
}

/**
 * Returns how hot food has got, including the time since its hub closed the cook. Ignores a reading that is too hot for
 * food: the probe is in the fire.
 */
function getLastTemp(state: RootState, { probeAddress }: AtProbe, knownTemp = 0): number {
  const { internal_temp: internalTemp = 0 } = probeSelector(state, { probeAddress }) ?? {};
  return isProbeOverheat({ internalTemp }) ? knownTemp : Math.max(knownTemp, internalTemp);
}

function* followFood({ payload: probe }: ReturnType<typeof deviceActionCreators.updateProbe>) {
  const left = yield* select(findLeftFood, probe);
  const { sessionId } = left ?? (yield* select(findIgnoredFood, probe)) ?? {};
  if (!sessionId) return;
  if (left && !(yield* select(isProbeOnHeat, probe.probeAddress, left.internalTemp ?? 0))) {
    const internalTemp = yield* select(getLastTemp, probe, left.internalTemp);
    yield* put(actions.updateSessionDetail({ sessionId, session: { isOnHeat: false, internalTemp } }));
  } else yield* remind(String(sessionId), probe);
}

export function* remindOfFoodOnHeat(): SagaGenerator<void> {
  const isAboutFood = matchReports(
    deviceActionCreators.updateProbe.match,
    (state, probe) => !!(findLeftFood(state, probe) ?? findIgnoredFood(state, probe)),
  );
  yield* takeEvery(isAboutFood, withErrorLogging('followFood error:', followFood));
}
