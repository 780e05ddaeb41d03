import { put, type SagaGenerator, select } from 'typed-redux-saga';
import {
  ON_HEAT_MIN_AIR_TEMPERATURE,
  TRIGGER_START_ON_HEAT,
  USUAL_INITIAL_TEMPERATURE,
} from '@/base/catalogue/heatRemoval';
import { withNewIds } from '@/devices/cooks/alertRules';
import { getLastRefreshAt } from '@/devices/iot/lastRefresh';
import { findClosingRule } from '@/devices/protocol/closingRule';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { recordedDataSelector } from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { isProbeInPreviousFood } from '@/state/process/foodPeak';
import { findFalseAlert, isRemovalAlert, listReplacedAlerts } from '@/state/process/hubAlerts';
import { getAlertTemperature, hasPassedAlert } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { CommandOutcome } from '../awaitCommandOutcome';
import { fetchRule, fetchRuleIds, type HubCook } from './hubQueries';
import { addRules, changeRule, getRules, isNearlyEqual, removeRules, replaceAirRules } from './rules';

/** Stores data about a cook that only the phone keeps. */
export const record = ({ sessionId }: HubCook, data: RecordedDataEntry) =>
  put(deviceActionCreators.registerRecordedData({ id: sessionId, data }));

export function* getStoredCookData({ sessionId }: HubCook): SagaGenerator<RecordedDataEntry> {
  return (yield* select(recordedDataSelector, { recordedDataId: sessionId })) ?? {};
}

export function* getCookProcess({ sessionId }: HubCook): SagaGenerator<HubProcess> {
  return (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
}

/**
 * Returns the removal alert: the rule for taking the food off the heat. If the food has gone back to the heat, there
 * may be two. Then the last one counts.
 */
export const findRemovalAlert = ({ cooking_state_notifications: rules }: HubProcess) =>
  rules?.findLast(isRemovalAlert);

/**
 * Asks a hub for new alert rules and for the current removal alert. Only needed over Bluetooth, where a hub doesn't
 * report changes by other phones. Returns whether the rules are up to date.
 */
export function* refreshRules(cook: HubCook): SagaGenerator<boolean> {
  if ((yield* checkConnectivity(cook)) !== 'bluetooth') return true;
  const ids = yield* fetchRuleIds(cook);
  const process = yield* getCookProcess(cook);
  const removal = findRemovalAlert(process);
  const known = process.cooking_state_notifications?.filter((rule) => rule !== removal) ?? [];
  for (const id of ids ?? []) {
    const isKnown = known.some(({ notification_id }) => notification_id === id);
    if (!isKnown && !(yield* fetchRule(cook, 'cooking-state', String(id)))) return false;
  }
  return !!ids;
}

interface Path {
  /** Temperature of the food when the cook began. All temperatures are in °F. */
  from: number;
  oldRemoval: number;
  removal: number;
}

/**
 * Moves an earlier alert in proportion to the new removal temperature. Undefined if the alert would come after the
 * removal.
 */
function scaleAlertTemperature(temperature: number, { from, oldRemoval, removal }: Path): number | undefined {
  const movedTemp = from + ((temperature - from) / (oldRemoval - from)) * (removal - from);
  return movedTemp < removal ? movedTemp : undefined;
}

/**
 * Moves or deletes alerts that would now come after the removal. A hub handles its rules in order: it would wait for
 * those alerts first, and the removal alert would come too late.
 */
function* moveEarlierAlerts(
  cook: HubCook,
  process: HubProcess,
  moved: CookingStateNotification,
  removal: number,
): SagaGenerator<CommandOutcome> {
  const rules = process.cooking_state_notifications ?? [];
  const from = (yield* getStoredCookData(cook)).internal_temp || USUAL_INITIAL_TEMPERATURE;
  const path = { from, oldRemoval: getAlertTemperature(moved) ?? removal, removal };
  for (const rule of rules.slice(0, rules.indexOf(moved))) {
    const temperature = getAlertTemperature(rule) ?? 0;
    if (temperature < removal || hasPassedAlert(process, rule)) continue;
    const gte = scaleAlertTemperature(temperature, path);
    const update = gte === undefined ? undefined : { condition: { internal_temp: { gte } } };
    const outcome = yield* changeRule(cook, { ruleId: rule.notification_id, update });
    if (outcome !== 'done') return outcome;
  }
  return 'done';
}

/**
 * Returns the rules of an earlier alert that the hub should no longer have, because the food is back on the heat and
 * gets another alert. If the hub kept these rules, it would let the food rest first. Two phones or two changes at the
 * same time may also have sent the same rules twice.
 */
export function findObsoleteAlertRules(process: HubProcess): CookingStateNotification[] {
  const replacedRules = listReplacedAlerts(process);
  const [first] = replacedRules;
  const latest = findRemovalAlert(process);
  if (!first || !latest || hasPassedAlert(process, latest)) return [];
  return hasPassedAlert(process, first) || findClosingRule(replacedRules) ? replacedRules : [];
}

/**
 * Deletes a removal alert that has already fired, and the rules after it. Some rules for the air around the food have
 * ended with that alert, such as the one for cold air. They are sent again.
 */
export function* deleteFiredAlertRules(
  cook: HubCook,
  alertRules: readonly CookingStateNotification[],
): SagaGenerator<CommandOutcome> {
  if (alertRules.length === 0) return 'done';
  const ended = (yield* getRules(cook, 'session')).filter(({ trigger_cancel }) => trigger_cancel);
  let outcome: CommandOutcome = 'unknown';
  yield* replaceAirRules(cook, ended, function* () {
    outcome = yield* removeRules(cook, ended, 'session');
    if (outcome !== 'done') return false;
    outcome = yield* removeRules(cook, alertRules);
    // Return true even if the hub has kept the old alert: the rules for the air are deleted and have to be sent again.
    // The old alert is deleted later.
    return true;
  });
  return outcome;
}

/** Whether a hub is about to close a cook while its probe is still in the previous food, which is off the heat. */
export function isAwaitingNextFood(process: HubProcess): boolean {
  const { ambient_temp: air = Number.NaN, state_notification, cooking_state_notifications } = process;
  const current = cooking_state_notifications?.find(
    ({ notification_id }) => notification_id === state_notification?.notification_id,
  );
  return (
    isProbeInPreviousFood(process) &&
    air < ON_HEAT_MIN_AIR_TEMPERATURE &&
    !!current &&
    current.notification_category == null
  );
}

interface Renewal {
  /** New temperature for the first alert, in °F. Undefined if it doesn't change. */
  temperature?: number;
  /** Old rules to delete from the hub after the new ones were added. By default, the rules that are sent again. */
  past?: readonly CookingStateNotification[];
}

/** Sends the removal alert and the rules after it again, because the food goes back to the heat. */
function* resendRemovalAlert(
  cook: HubCook,
  alertRules: readonly CookingStateNotification[],
  { temperature, past = alertRules }: Renewal,
): SagaGenerator<CommandOutcome> {
  const [removal, ...following] = withNewIds(alertRules);
  if (!removal) return 'refused';
  // Leave out the start condition that a first alert has: that the food is put on the heat. The food may already be
  // there. Add the condition only if the next food is still to come.
  const { trigger_start: _, ...again } = removal;
  const start = isAwaitingNextFood(yield* getCookProcess(cook)) && { trigger_start: TRIGGER_START_ON_HEAT };
  const newCondition = temperature && { condition: { internal_temp: { gte: temperature } } };
  const outcome = yield* addRules(cook, [{ ...again, ...start, ...newCondition }, ...following]);
  return outcome === 'done' ? yield* deleteFiredAlertRules(cook, past) : outcome;
}

/**
 * Makes a hub alert again for food that goes back to the heat. The rule that the hub is working on becomes the next
 * alert. This takes a single command, as the phone may go to the background before it can send another.
 */
export function* reuseCurrentRuleAsAlert(
  cook: HubCook,
  alertRules: readonly CookingStateNotification[],
  temperature: number,
): SagaGenerator<CommandOutcome> {
  const { state_notification } = yield* getCookProcess(cook);
  const [removal, ...following] = alertRules;
  const current = following.find(
    ({ notification_id }) => notification_id === state_notification?.notification_id,
  );
  // Whether the current rule can become the next alert. If it neither runs nor waits, the whole cook is over.
  const isOpen = state_notification?.is_running || current?.trigger_start;
  if (!removal || !current || !isOpen) return 'refused';
  const { notification_id: _, ...again } = removal;
  const condition = { internal_temp: { gte: temperature } };
  const update = { ...again, condition, trigger_start: TRIGGER_START_ON_HEAT, timer: 0 };
  const lastRefreshAt = getLastRefreshAt();
  const outcome = yield* changeRule(cook, {
    ruleId: current.notification_id,
    update,
    // If the rule has fired without the new values, the first command was lost, and it is too late to repeat it.
    *isStillUseful() {
      const reported = (yield* getRules(cook)).find(
        (rule) => rule.notification_id === current.notification_id,
      );
      return !hasPassedAlert(yield* getCookProcess(cook), current) || isNearlyEqual(update, reported);
    },
  });
  // If the rule had fired before the command arrived, the command has failed. This is unclear if the phone was away
  // meanwhile: the rule may have fired as the new alert.
  const hadAlreadyFired =
    getLastRefreshAt() === lastRefreshAt && hasPassedAlert(yield* getCookProcess(cook), current);
  return hadAlreadyFired ? 'refused' : outcome;
}

const listCategories = (rules: readonly CookingStateNotification[]) =>
  rules.map(({ notification_category }) => notification_category).join();

/**
 * Sends the rules that follow the removal alert again, such as the resting time. One of them has become the next alert,
 * so some are missing.
 */
function* sendFollowingRules(
  cook: HubCook,
  following: readonly CookingStateNotification[],
): SagaGenerator<CommandOutcome> {
  const rules = yield* getRules(cook);
  const left = rules.slice(rules.findLastIndex(isRemovalAlert) + 1);
  const surplus = left.length - following.length;
  const hasFollowingRules = surplus >= 0 && listCategories(left.slice(surplus)) === listCategories(following);
  const outcome = hasFollowingRules ? 'done' : yield* addRules(cook, withNewIds(following));
  return outcome === 'done'
    ? yield* removeRules(cook, hasFollowingRules ? left.slice(0, surplus) : left)
    : outcome;
}

/**
 * Makes a hub repeat its false alerts, now for the real food. If another phone has already done that, or this phone
 * before the app was closed, only the old rules are deleted.
 */
export function* repeatFalseAlerts(cook: HubCook): SagaGenerator<CommandOutcome> {
  const process = yield* getCookProcess(cook);
  const { cooking_state_notifications: rules = [] } = process;
  const falseAlert = findFalseAlert(process);
  if (!falseAlert) return 'done';
  const firedRules = rules.slice(rules.indexOf(falseAlert));
  const earlier = listReplacedAlerts(process);
  const removal = findRemovalAlert(process);
  const removeTemp = getAlertTemperature(removal) ?? Number.POSITIVE_INFINITY;
  // The removal temperature may be lower by now. Leave out alerts that would come after it, or the hub would wait for
  // them first.
  const isAfterRemoval = (rule: CookingStateNotification) =>
    rule !== removal && (getAlertTemperature(rule) ?? 0) >= removeTemp;
  const alertRules = firedRules.filter((rule) => !earlier.includes(rule) && !isAfterRemoval(rule));
  const [next] = alertRules;
  const renewed = firedRules.findLastIndex(
    (rule) =>
      !hasPassedAlert(process, rule) &&
      rule.notification_category === next?.notification_category &&
      getAlertTemperature(rule) === getAlertTemperature(next),
  );
  return renewed > 0
    ? yield* deleteFiredAlertRules(cook, firedRules.slice(0, renewed))
    : yield* resendRemovalAlert(cook, alertRules, { past: firedRules });
}

/**
 * Changes the temperature of the removal alert, in °F. If the alert has already fired, the hub repeats it in two cases:
 * the new temperature is higher, or the food goes back to the heat (`isBackOnHeat`).
 */
export function* changeRemovalAlert(
  cook: HubCook,
  temperature: number,
  isBackOnHeat = false,
): SagaGenerator<CommandOutcome> {
  const process = yield* getCookProcess(cook);
  const rules = process.cooking_state_notifications ?? [];
  const rule = findRemovalAlert(process);
  if (!rule) return 'refused';
  const before = getAlertTemperature(rule) ?? 0;
  const alertRules = rules.slice(rules.indexOf(rule));
  function* repeatAlert() {
    if ((yield* reuseCurrentRuleAsAlert(cook, alertRules, temperature)) !== 'done')
      return yield* resendRemovalAlert(cook, alertRules, { temperature });
    const outcome = yield* sendFollowingRules(cook, alertRules.slice(1));
    return outcome === 'done'
      ? yield* deleteFiredAlertRules(cook, findObsoleteAlertRules(yield* getCookProcess(cook)))
      : outcome;
  }
  const isSame = isNearlyEqual(before, temperature);
  const isHigher = !isSame && temperature > before;
  const hasFired = hasPassedAlert(process, rule);
  if (hasFired && (isBackOnHeat || isHigher)) return yield* repeatAlert();
  if (isSame) return yield* deleteFiredAlertRules(cook, findObsoleteAlertRules(process));
  const update = { condition: { internal_temp: { gte: temperature } } };
  const outcome = yield* changeRule(cook, { ruleId: rule.notification_id, update });
  if (outcome !== 'done' || hasFired) return outcome;
  // Alert again if the hub had sent its alert just before the new temperature arrived. The hub wouldn't repeat it by
  // itself.
  if (isHigher && hasPassedAlert(yield* getCookProcess(cook), rule)) return yield* repeatAlert();
  return yield* moveEarlierAlerts(cook, process, rule, temperature);
}

/** Sends the removal temperature that belongs to a new target, if it is still pending and the hub has this target. */
export function* sendPendingRemovalTemp(cook: HubCook, target: number): SagaGenerator<CommandOutcome> {
  const { owedRemoval } = yield* getStoredCookData(cook);
  if (!owedRemoval || !isNearlyEqual(owedRemoval.targetTemp, target)) return 'done';
  const { removeTemp, afterId, following } = owedRemoval;
  const isBackOnHeat =
    !!afterId && findRemovalAlert(yield* getCookProcess(cook))?.notification_id === afterId;
  const followingOutcome = following ? yield* sendFollowingRules(cook, following) : 'done';
  const removalOutcome = yield* changeRemovalAlert(cook, removeTemp, isBackOnHeat);
  const outcome = removalOutcome === 'done' ? followingOutcome : removalOutcome;
  if (outcome === 'done') yield* record(cook, { owedRemoval: undefined });
  return outcome;
}
