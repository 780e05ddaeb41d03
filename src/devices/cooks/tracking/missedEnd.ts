import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { NOTIFICATION_CATEGORY_NUM } from '@/base/catalogue/notificationCategories';
import { isProbeOverheat } from '@/base/catalogue/probeReadings';
import { DAY_MS } from '@/base/time/days';
import { untilHeard } from '@/cloud/rest/untilHeard';
import { processActionCreators as actions } from '@/state/process/actions';
import { getCookSummary } from '@/state/process/cookEnd';
import { isTooCold, withoutEmptyCalls } from '@/state/process/emptyCalls';
import { CookFate } from '@/state/process/fate';
import {
  getCookingNotificationCategory,
  getInternalTemp,
  parseCookingStateNotifications,
} from '@/state/process/readAlertRules';
import { sessionDetailBySessionIdSelector, uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import { isLeftOnHeat } from './leftFood';
import { fetchGraph } from './sessionData';

/** How hot the food is to get on the heat. A recipe may have something done to it before. */
const getAim = ({ cooking_state_notifications: rules = [], target_temp }: CookProcess) =>
  Math.max(...rules.map((rule) => getInternalTemp(rule) ?? 0), 0) || target_temp;

/** The cloud tells each minute's average, which is a little below what the hub has gone by. */
const LEEWAY = 2;

/** Whether food got as hot as it was to since then, by its hub's word or by what the cloud has measured while no phone listened. */
function* hasGotHot(sessionId: string, process: CookProcess, since: number): SagaGenerator<boolean> {
  const { state_notification, cooking_state_notifications: cookingStateNotifications } =
    withoutEmptyCalls(process);
  const { notification_id: notificationId } = state_notification ?? {};
  const category = getCookingNotificationCategory({ notificationId, cookingStateNotifications });
  if (category === NOTIFICATION_CATEGORY_NUM.REST_TIME_COMPLETE) return true;
  const aim = getAim(process);
  if (!aim) return false;
  const { internal_temp: temperatures = [], ambient_temp: air = [] } = yield* fetchGraph({
    sessionId,
    startTime: new Date(since).toISOString(),
    // The phone's clock may be wrong.
    endTime: new Date(Date.now() + DAY_MS).toISOString(),
    binnedTime: '60s',
  });
  const readings = temperatures.map((food, index) => ({
    internal_temp: Number(food),
    ambient_temp: Number(air[index]),
  }));
  // What was hot before the food was cold is the air, while somebody held the probe over the grill.
  const rawUntil = readings.findLastIndex((reading) => isTooCold(reading, aim));
  // A sensor that breaks seems hotter than food can get, also in the average of its last minute.
  return readings
    .slice(rawUntil + 1)
    .some(
      ({ internal_temp: internalTemp }) => internalTemp >= aim - LEEWAY && !isProbeOverheat({ internalTemp }),
    );
}

/** Whether a recipe's food was done before its hub forgot it, as after dinner, when somebody switches that off. */
export const wasDone = (sessionId: string, process: CookProcess): SagaGenerator<boolean> =>
  // The recipe may have cooked with the probe before.
  hasGotHot(sessionId, process, process.timestamp ?? Date.now());

/**
 * Looks for the end of a cook that its hub has forgotten while nobody listened, and gives whether there was one. By what the phone heard
 * last it may hardly have begun, or was to be done by now; what the cloud has measured since says whether the food was, or somebody or an
 * empty battery has ended the cook before.
 */
export function* findMissedEnd(sessionId: string, process: CookProcess): SagaGenerator<boolean> {
  const { probe_address: probeAddress, cooking_state_notifications: rules } = process;
  if (!probeAddress || !(yield* select(sessionDetailBySessionIdSelector, { sessionId }))) return false;
  // There is nothing but this cook.
  const since = (process.createdAt ?? Date.now()) - DAY_MS;
  if (!(yield* untilHeard(() => hasGotHot(sessionId, process, since)))) return false;
  // A person who has signed out meanwhile has taken the detail along, and one who cooks with the probe again is done with what
  // it cooked before.
  const cooks = Object.values(yield* select(uniqueProcessesSelector));
  const isPast = cooks.some(({ probe_address }) => probe_address === probeAddress);
  if (isPast || !(yield* select(sessionDetailBySessionIdSelector, { sessionId }))) return true;
  const removeTemp = getAim(process);
  const { restTime } = parseCookingStateNotifications(rules);
  const restingMinutes = restTime && Math.floor(restTime / 60);
  const summary = getCookSummary({ process, probeAddress, removeTemp, restingMinutes, now: Date.now() });
  const isOnHeat = yield* select(isLeftOnHeat, process);
  const session = { ...summary, internalTemp: removeTemp, isOnHeat, fate: CookFate.Done };
  yield* put(actions.updateSessionDetail({ sessionId, session }));
  return true;
}
