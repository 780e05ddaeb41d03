import { all, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { adjustRemovalTemp } from '@/devices/cooks/adjustRemovalTemp';
import type { AlertRuleRow } from '@/devices/cooks/alertRules';
import { findClosingRule, makeClosingRule } from '@/devices/protocol/closingRule';
import { isUndeliveredError } from '@/devices/protocol/commandErrors';
import { commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { saveStateNow } from '@/state/access/saveStateNow';
import { deviceCommandResponseSelector } from '@/state/commandCenter/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubCookChange } from '@/state/device/hubCookChange';
import { recordedIsRemoveTempSetSelector } from '@/state/device/selectors';
import { processActionCreators } from '@/state/process/actions';
import { findFalseAlert } from '@/state/process/hubAlerts';
import {
  getAlertTemperature,
  hasPassedAlert,
  parseSessionNotifications,
} from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { DecodedApplianceReport, HubProcess } from '@/state/process/types';
import { awaitCommandOutcome, type CommandOutcome } from '../awaitCommandOutcome';
import { fetchTarget, type HubCook } from './hubQueries';
import {
  changeRemovalAlert,
  findRemovalAlert,
  getCookProcess,
  getStoredCookData,
  record,
  refreshRules,
  reuseCurrentRuleAsAlert,
  sendPendingRemovalTemp,
} from './removalAlert';
import { addRules, awaitCurrentRule, changeRule, createRules, getRules, removeRules } from './rules';
import { awaitAlertRepair } from './runAlertRepair';

/** Returns the target that a hub's report contains for a cook, in °F. Undefined if it contains none. */
export const findReportedTarget = (
  { sessionId }: HubCook,
  { session, sessions = [] }: DecodedApplianceReport,
) => [session, ...sessions].find((cook) => String(cook?.session_id) === sessionId)?.target_temp;

/** Waits until a hub reports a target that is neither the old nor the new one. Another phone has set it. */
function* awaitOtherTarget(cook: HubCook, newTarget: number, oldTarget: number | undefined) {
  const report = yield* takePayload(processActionCreators.notify, (update) => {
    const target = update.deviceId === cook.deviceId && findReportedTarget(cook, update);
    return !!target && !!oldTarget && target !== oldTarget && target !== newTarget;
  });
  return findReportedTarget(cook, report);
}

/**
 * Sends a new target in place of `oldTarget`. Returns the outcome, and the target that the hub has now. The target is
 * undefined if the hub hasn't answered.
 */
function* sendTarget(cook: HubCook, targetTemp: number, oldTarget: number | undefined) {
  let target: number | undefined;
  function* send() {
    const sent = { deviceId: cook.deviceId, requestId: getRequestId('v2') };
    const { sending, otherTarget } = yield* race({
      otherTarget: awaitOtherTarget(cook, targetTemp, oldTarget),
      sending: all({
        result: awaitCommandOutcome(sent, function* () {
          target = yield* fetchTarget(cook);
          return target === undefined ? undefined : target === targetTemp;
        }),
        command: put(
          deviceActionCreators.updateCook({ ...cook, ...sent, data: { target_temp: targetTemp } }),
        ),
      }),
    });
    if (!sending) {
      // Record the command as completed, so that it isn't sent any more. The other phone's target stays in force.
      yield* commandRequestPromise({ ...sent, data: {} });
      target = otherTarget;
      return { outcome: 'unknown' as const, isLost: false };
    }
    const { result } = sending;
    const error = (yield* select(deviceCommandResponseSelector, sent))?.error;
    const isUndelivered = target === oldTarget && (!error || isUndeliveredError(error));
    return { outcome: result, isLost: result === 'refused' && isUndelivered };
  }
  const first = yield* send();
  // Send the target again if the hub still has the old one, but hasn't refused the new one. The command got lost, for
  // example because the phone fell asleep right after the change. If the hub has a third target, another phone has set
  // it since.
  const { outcome } = first.isLost ? yield* send() : first;
  return { outcome, target: outcome === 'done' ? targetTemp : target };
}

type TargetChange = Extract<HubCookChange, { targetTemp: number }>;

/**
 * Returns the alert to take food off the heat if it has already fired and the target is higher now. The food then goes
 * back to the heat and needs another alert. Otherwise undefined.
 */
function findFiredRemovalAlert(
  process: HubProcess | undefined,
  target: number | undefined,
  newTarget: number,
) {
  const rule = process && findRemovalAlert(process);
  return rule && target && newTarget > target && hasPassedAlert(process, rule) ? rule : undefined;
}

/**
 * Food continues to get this much hotter off the heat, in °F. An alert within this range would fire before the food is
 * back on the heat, and none would follow when it is done.
 */
const CARRY_OVER = 2;

/**
 * Returns the temperature at which a cook's food comes off the heat after a change of its target. Undefined if it
 * doesn't change.
 */
export function* getNewRemovalTemp(
  cook: HubCook,
  { target, removal }: { target: number | undefined; removal: number | undefined },
  { targetTemp: newTarget, isRemovalAdjusted }: TargetChange,
): SagaGenerator<number | undefined> {
  if (!target || !removal) return undefined;
  const isSet = yield* select(recordedIsRemoveTempSetSelector, { recordedDataId: cook.sessionId });
  const process = yield* getCookProcess(cook);
  const firedAlert = findFiredRemovalAlert(process, target, newTarget);
  const isBackOnHeat = !!firedAlert && !findFalseAlert(process);
  const isAdjusted =
    isRemovalAdjusted ||
    isBackOnHeat ||
    // If the user hasn't set a removal temperature, change it together with the target: the food comes off the heat at
    // its target.
    (removal === target && !isSet);
  const adjusted = adjustRemovalTemp({ target, newTarget, removal, isAdjusted });
  const isPast = isBackOnHeat && !!adjusted && adjusted <= (process.internal_temp ?? 0) + CARRY_OVER;
  // If the hub's last alert was for a probe outside the food, it has to alert again, even if the temperature stays the
  // same.
  return isPast ? newTarget : (adjusted ?? (firedAlert && removal));
}

export interface KnownTarget {
  /**
   * The cook's target temperature according to the hub. The cook's record already shows the temperature that the user
   * wants.
   */
  target: number | undefined;
}

/**
 * Shows the target that the hub has in place of the one that the user wanted. Does nothing if the record has changed
 * since.
 */
function* showTarget({ sessionId }: HubCook, { target }: KnownTarget, { targetTemp }: TargetChange) {
  const shown = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (shown?.target_temp !== targetTemp) return;
  const process = { target_temp: target };
  yield* put(processActionCreators.updateUniqueProcess({ sessionId, process }));
}

/**
 * Changes a cook's target, and then its removal temperature. If it is unknown whether the hub has accepted the target,
 * the removal temperature is sent when a report confirms the target.
 */
function* changeTarget(
  cook: HubCook,
  process: HubProcess,
  known: KnownTarget,
  change: TargetChange,
): SagaGenerator<CommandOutcome> {
  const { target } = known;
  const { targetTemp, isRemovalAdjusted } = change;
  if (targetTemp === target) return yield* sendPendingRemovalTemp(cook, targetTemp);

  const { owedRemoval: earlier } = yield* getStoredCookData(cook);
  const pendingRemoval = earlier?.targetTemp === target ? earlier?.removeTemp : undefined;
  const before = { target, removal: pendingRemoval ?? getAlertTemperature(findRemovalAlert(process)) };
  const removeTemp = (yield* getNewRemovalTemp(cook, before, change)) ?? pendingRemoval;
  const firedAlert = findFiredRemovalAlert(process, target, targetTemp);
  const rules = process.cooking_state_notifications ?? [];
  const alertRules = firedAlert ? rules.slice(rules.indexOf(firedAlert)) : [];
  const back = firedAlert && { afterId: firedAlert.notification_id, following: alertRules.slice(1) };
  const owedRemoval = removeTemp ? { targetTemp, removeTemp, ...back } : undefined;
  yield* record(cook, { isRemoveTempAdjustedChecked: isRemovalAdjusted, owedRemoval });
  // Store the pending removal temperature now. If the app were closed when the hub has only the new target, the alert
  // would come too early or never.
  if (owedRemoval) saveStateNow();
  const { alertOutcome, targetResult } = yield* all({
    // Send the alert before the target, without waiting for the answer. If only one of the two commands arrives, the
    // hub alerts again anyway.
    alertOutcome: reuseCurrentRuleAsAlert(cook, alertRules, removeTemp ?? targetTemp),
    targetResult: sendTarget(cook, targetTemp, target),
  });
  if (owedRemoval?.afterId && alertOutcome === 'refused') {
    // The hub's current rule should have become the next alert, but has fired just before, for example because the
    // resting time is over. So the next alert has to follow this rule.
    const afterId = findRemovalAlert(yield* getCookProcess(cook))?.notification_id;
    yield* record(cook, { owedRemoval: { ...owedRemoval, afterId } });
  }
  known.target = targetResult.target ?? known.target;
  yield* showTarget(cook, known, change);
  if (targetResult.outcome === 'refused') yield* record(cook, { owedRemoval: earlier });
  if (targetResult.outcome !== 'done') return targetResult.outcome;
  // The food now comes off the heat at its target, so forget the user's own removal temperature. A higher target
  // doesn't restore it later.
  if (removeTemp === targetTemp) yield* record(cook, { isRemoveTempSet: false });
  return yield* sendPendingRemovalTemp(cook, targetTemp);
}

function* changeRemoval(cook: HubCook, removeTemp: number): SagaGenerator<CommandOutcome> {
  yield* record(cook, { owedRemoval: undefined });
  const outcome = yield* changeRemovalAlert(cook, removeTemp);
  if (outcome === 'done') yield* record(cook, { isRemoveTempSet: true });
  return outcome;
}

/** Changes the resting time. 0 removes it. */
function* changeRest(cook: HubCook, restSec: number): SagaGenerator<CommandOutcome> {
  const rules = yield* getRules(cook);
  const rest = rules.findLast(
    ({ notification_category }) => notification_category === Category.REST_TIME_COMPLETE,
  );
  if (!rest && !restSec) return 'done';
  let outcome: CommandOutcome;
  if (rest) {
    const update = restSec ? { timer: restSec } : undefined;
    outcome = yield* changeRule(cook, { ruleId: rest.notification_id, update });
    if (outcome === 'done' && !restSec) yield* record(cook, { resting_time: undefined });
  } else {
    const row = { notification_category: Category.REST_TIME_COMPLETE, value: restSec };
    outcome = yield* addRules(cook, [...(yield* createRules(cook, [row])), makeClosingRule()]);
  }
  // Delete a closing timer that comes before the resting time. The hub would wait for this timer first, and then end
  // the cook. Delete it last: without any closing timer, the cook would count as complete after its last alert. If this
  // fails, the next change tries again.
  const early = findClosingRule(rest ? rules.slice(0, rules.indexOf(rest)) : rules);
  return outcome === 'done' && early ? yield* removeRules(cook, [early]) : outcome;
}

/** Changes the alerts for air around the food that is hotter than `rise` or colder than `drop`. 0 removes an alert. */
function* changeAir(cook: HubCook, rise: number, drop: number): SagaGenerator<CommandOutcome> {
  const rules = yield* getRules(cook, 'session');
  const { ambientRise = 0, ambientDrop = 0 } = parseSessionNotifications(rules);
  const sides = [
    { category: Category.AMBIENT_RISE, before: ambientRise, value: rise, condition: { gt: rise } },
    { category: Category.AMBIENT_DROP, before: ambientDrop, value: drop, condition: { lt: drop } },
  ];
  const added: AlertRuleRow[] = [];
  for (const { category, before, value, condition } of sides) {
    if (value === before) continue;
    const rule = rules.findLast(({ notification_category }) => notification_category === category);
    if (!rule) {
      added.push({ notification_category: category, value });
      continue;
    }
    const update = value ? { condition: { ambient_temp: condition } } : undefined;
    const outcome = yield* changeRule(cook, { kind: 'session', ruleId: rule.notification_id, update });
    if (outcome !== 'done') return outcome;
  }
  return added.length > 0 ? yield* addRules(cook, yield* createRules(cook, added), 'session') : 'done';
}

export function* sendCookChange(
  cook: HubCook,
  known: KnownTarget,
  change: HubCookChange,
): SagaGenerator<CommandOutcome> {
  const isStageKnown =
    (yield* awaitCurrentRule(cook)) && (!('targetTemp' in change) || (yield* refreshRules(cook)));
  const process = yield* select(uniqueProcessSelector, { processId: cook.sessionId });
  if (!process) return 'refused';
  if (!isStageKnown) {
    if ('targetTemp' in change) yield* showTarget(cook, known, change);
    return 'unknown';
  }
  // When the user made the change, the phone may have known only the cook's id. Then read the old target from the
  // record, which has it by now.
  known.target ??= process.target_temp;
  if ('targetTemp' in change) return yield* changeTarget(cook, process, known, change);
  // Wait until the app has corrected wrong alerts, or this would change an outdated one. Only a new target (above)
  // doesn't wait, as the phone may go to the background. `changeTarget` corrects the alerts itself.
  yield* awaitAlertRepair(cook);
  if ('removeTemp' in change) return yield* changeRemoval(cook, change.removeTemp);
  if ('restSec' in change) return yield* changeRest(cook, change.restSec);
  return yield* changeAir(cook, change.ambientRise, change.ambientDrop);
}
