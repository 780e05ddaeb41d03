import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { FIRST_TEMPERATURE_START, HOT_AIR, USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { withNewIds } from '@/devices/cooks/alertRules';
import { getAskedAt } from '@/devices/cooks/tracking/returns';
import { findClosingRule } from '@/devices/protocol/closingRule';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { recordedDataSelector } from '@/state/device/selectors';
import type { RecordedDataEntry } from '@/state/device/types';
import { isInLastFood } from '@/state/process/foodPeak';
import { findEmptyCall, isRemoval, listEarlierCalls } from '@/state/process/hubCalls';
import { getInternalTemp, isOver } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { CommandFate } from '../judgeCommand';
import { type HubCook, readRule, readRuleIds } from './hubWord';
import { addRules, getRules, isAbout, orderRule, removeRules, renewAirRules } from './rules';

/** What the phone keeps beside a cook. */
export const record = ({ sessionId }: HubCook, data: RecordedDataEntry) =>
  put(deviceActionCreators.registerRecordedData({ id: sessionId, data }));

export function* recall({ sessionId }: HubCook): SagaGenerator<RecordedDataEntry> {
  return (yield* select(recordedDataSelector, { recordedDataId: sessionId })) ?? {};
}

export function* readCook({ sessionId }: HubCook): SagaGenerator<CookProcess> {
  return (yield* select(uniqueProcessSelector, { processId: sessionId })) ?? {};
}

/** The rule that calls the food off the heat. Behind it may stand one for food that has gone back: the last one counts. */
export const findRemoval = ({ cooking_state_notifications: rules }: CookProcess) =>
  rules?.findLast(isRemoval);

/**
 * Over Bluetooth a hub doesn't say that another phone has changed its alerts. Asks for what matters of that: new ones, and where the food comes
 * off the heat. Gives whether that is known.
 */
export function* refreshRules(cook: HubCook): SagaGenerator<boolean> {
  if ((yield* checkConnectivity(cook)) !== 'bluetooth') return true;
  const ids = yield* readRuleIds(cook);
  const process = yield* readCook(cook);
  const removal = findRemoval(process);
  const known = process.cooking_state_notifications?.filter((rule) => rule !== removal) ?? [];
  for (const id of ids ?? []) {
    const isKnown = known.some(({ notification_id }) => notification_id === id);
    if (!isKnown && !(yield* readRule(cook, 'cooking-state', String(id)))) return false;
  }
  return !!ids;
}

interface Path {
  /** Of the food when the cook began. */
  from: number;
  oldRemoval: number;
  removal: number;
}

/** An alert on the way to the removal stays as far on that way; nothing where it would come after it. */
function moveAlong(temperature: number, { from, oldRemoval, removal }: Path): number | undefined {
  const moved = from + ((temperature - from) / (oldRemoval - from)) * (removal - from);
  return moved < removal ? moved : undefined;
}

/**
 * A hub waits for its alerts one after the other: while it waited for food to be turned that is to come off the heat earlier
 * by now, it would say nothing of that.
 */
function* keepOrder(
  cook: HubCook,
  process: CookProcess,
  moved: CookingStateNotification,
  removal: number,
): SagaGenerator<CommandFate> {
  const rules = process.cooking_state_notifications ?? [];
  const from = (yield* recall(cook)).internal_temp || USUAL_INITIAL_TEMPERATURE;
  const path = { from, oldRemoval: getInternalTemp(moved) ?? removal, removal };
  for (const rule of rules.slice(0, rules.indexOf(moved))) {
    const temperature = getInternalTemp(rule) ?? 0;
    if (temperature < removal || isOver(process, rule)) continue;
    const gte = moveAlong(temperature, path);
    const update = gte === undefined ? undefined : { condition: { internal_temp: { gte } } };
    const fate = yield* orderRule(cook, { ruleId: rule.notification_id, update });
    if (fate !== 'done') return fate;
  }
  return 'done';
}

/**
 * What a hub still has of its call, where food has gone back to the heat and is to be called again: it would let the food rest before
 * that. Two phones, or two changes at once, may also have given it the same alerts twice.
 */
export function findFirstCall(process: CookProcess): CookingStateNotification[] {
  const call = listEarlierCalls(process);
  const [first] = call;
  const latest = findRemoval(process);
  if (!first || !latest || isOver(process, latest)) return [];
  return isOver(process, first) || findClosingRule(call) ? call : [];
}

/** Has a hub forget that it has called the food off the heat. What ends with a call, as the alert for cold air, is then given anew. */
export function* forgetCall(
  cook: HubCook,
  call: readonly CookingStateNotification[],
): SagaGenerator<CommandFate> {
  if (call.length === 0) return 'done';
  const ended = (yield* getRules(cook, 'session')).filter(({ trigger_cancel }) => trigger_cancel);
  let fate: CommandFate = 'unknown';
  yield* renewAirRules(cook, ended, function* () {
    fate = yield* removeRules(cook, ended, 'session');
    if (fate !== 'done') return false;
    fate = yield* removeRules(cook, call);
    // Also when the hub has kept its call, which is tried again later.
    return true;
  });
  return fate;
}

/** Whether a hub is about to close a cook whose probe is still in the food before, and that off the heat. */
export function awaitsNextFood(process: CookProcess): boolean {
  const { ambient_temp: air = Number.NaN, state_notification, cooking_state_notifications } = process;
  const current = cooking_state_notifications?.find(
    ({ notification_id }) => notification_id === state_notification?.notification_id,
  );
  return isInLastFood(process) && air < HOT_AIR && !!current && current.notification_category == null;
}

interface Renewal {
  /** In °F, where the first alert comes at another one than before. */
  temperature?: number;
  /** What the hub then forgets. */
  past?: readonly CookingStateNotification[];
}

/** The food goes back to the heat, and the hub begins anew with its removal and all that follows. */
function* cookOn(
  cook: HubCook,
  call: readonly CookingStateNotification[],
  { temperature, past = call }: Renewal,
): SagaGenerator<CommandFate> {
  const [removal, ...following] = withNewIds(call);
  if (!removal) return 'refused';
  // The first alert of a cook waits for the heat, where the food may be already.
  const { trigger_start: _, ...again } = removal;
  const start = awaitsNextFood(yield* readCook(cook)) && { trigger_start: FIRST_TEMPERATURE_START };
  const moved = temperature && { condition: { internal_temp: { gte: temperature } } };
  const fate = yield* addRules(cook, [{ ...again, ...start, ...moved }, ...following]);
  return fate === 'done' ? yield* forgetCall(cook, past) : fate;
}

/**
 * Has a hub call food again that goes back to the heat. What the hub works on since its call becomes the next one: in a single message,
 * as the phone may go back into the pocket before a second one.
 */
export function* callNext(
  cook: HubCook,
  call: readonly CookingStateNotification[],
  temperature: number,
): SagaGenerator<CommandFate> {
  const { state_notification } = yield* readCook(cook);
  const [removal, ...following] = call;
  const current = following.find(
    ({ notification_id }) => notification_id === state_notification?.notification_id,
  );
  // What neither runs nor waits for somebody is over, and with it the whole cook.
  const isOpen = state_notification?.is_running || current?.trigger_start;
  if (!removal || !current || !isOpen) return 'refused';
  const { notification_id: _, ...again } = removal;
  const condition = { internal_temp: { gte: temperature } };
  const update = { ...again, condition, trigger_start: FIRST_TEMPERATURE_START, timer: 0 };
  const askedAt = getAskedAt();
  const fate = yield* orderRule(cook, { ruleId: current.notification_id, update });
  // Its time may have run out while the order was on its way. Where the phone was away meanwhile, the hub may have called since.
  const isLate = getAskedAt() === askedAt && isOver(yield* readCook(cook), current);
  return isLate ? 'refused' : fate;
}

const listCategories = (rules: readonly CookingStateNotification[]) =>
  rules.map(({ notification_category }) => notification_category).join();

/** Gives a hub anew what is to follow its next call, which has taken the place of some of that. */
function* followCall(
  cook: HubCook,
  following: readonly CookingStateNotification[],
): SagaGenerator<CommandFate> {
  const rules = yield* getRules(cook);
  const left = rules.slice(rules.findLastIndex(isRemoval) + 1);
  const surplus = left.length - following.length;
  const isThere = surplus >= 0 && listCategories(left.slice(surplus)) === listCategories(following);
  const fate = isThere ? 'done' : yield* addRules(cook, withNewIds(following));
  return fate === 'done' ? yield* removeRules(cook, isThere ? left.slice(0, surplus) : left) : fate;
}

/**
 * Has a hub call once more for what it has called for outside the food. Another phone may have seen to that meanwhile, or this one
 * before it went out: then only what is left of the first time is forgotten.
 */
export function* renewCalls(cook: HubCook): SagaGenerator<CommandFate> {
  const process = yield* readCook(cook);
  const { cooking_state_notifications: rules = [] } = process;
  const empty = findEmptyCall(process);
  if (!empty) return 'done';
  const past = rules.slice(rules.indexOf(empty));
  const earlier = listEarlierCalls(process);
  const removal = findRemoval(process);
  const removeTemp = getInternalTemp(removal) ?? Number.POSITIVE_INFINITY;
  // Somebody may have lowered that since, and the hub would first wait until the food is to be turned.
  const isLate = (rule: CookingStateNotification) =>
    rule !== removal && (getInternalTemp(rule) ?? 0) >= removeTemp;
  const call = past.filter((rule) => !earlier.includes(rule) && !isLate(rule));
  const [next] = call;
  const renewed = past.findLastIndex(
    (rule) =>
      !isOver(process, rule) &&
      rule.notification_category === next?.notification_category &&
      getInternalTemp(rule) === getInternalTemp(next),
  );
  return renewed > 0 ? yield* forgetCall(cook, past.slice(0, renewed)) : yield* cookOn(cook, call, { past });
}

/**
 * Has a hub call the food off the heat at another temperature, in °F. Food that was called there already is called again when it goes back
 * to the heat, as for a higher removal.
 */
export function* moveRemoval(
  cook: HubCook,
  temperature: number,
  goesBack = false,
): SagaGenerator<CommandFate> {
  const process = yield* readCook(cook);
  const rules = process.cooking_state_notifications ?? [];
  const rule = findRemoval(process);
  if (!rule) return 'refused';
  const before = getInternalTemp(rule) ?? 0;
  const call = rules.slice(rules.indexOf(rule));
  function* callAgain() {
    if ((yield* callNext(cook, call, temperature)) !== 'done')
      return yield* cookOn(cook, call, { temperature });
    const fate = yield* followCall(cook, call.slice(1));
    return fate === 'done' ? yield* forgetCall(cook, findFirstCall(yield* readCook(cook))) : fate;
  }
  const isSame = isAbout(before, temperature);
  const isHigher = !isSame && temperature > before;
  const hasBeenCalled = isOver(process, rule);
  if (hasBeenCalled && (goesBack || isHigher)) return yield* callAgain();
  if (isSame) return yield* forgetCall(cook, findFirstCall(process));
  const update = { condition: { internal_temp: { gte: temperature } } };
  const fate = yield* orderRule(cook, { ruleId: rule.notification_id, update });
  if (fate !== 'done' || hasBeenCalled) return fate;
  // The hub had just called the food when it heard of that, and would never do so again.
  if (isHigher && isOver(yield* readCook(cook), rule)) return yield* callAgain();
  return yield* keepOrder(cook, process, rule, temperature);
}

/** Has a hub that has this target learn where the food comes off the heat with it, if that is still owed. */
export function* payRemoval(cook: HubCook, target: number): SagaGenerator<CommandFate> {
  const { owedRemoval } = yield* recall(cook);
  if (!owedRemoval || !isAbout(owedRemoval.targetTemp, target)) return 'done';
  const { removeTemp, afterId, following } = owedRemoval;
  const goesBack = !!afterId && findRemoval(yield* readCook(cook))?.notification_id === afterId;
  const followed = following ? yield* followCall(cook, following) : 'done';
  const moved = yield* moveRemoval(cook, removeTemp, goesBack);
  const fate = moved === 'done' ? followed : moved;
  if (fate === 'done') yield* record(cook, { owedRemoval: undefined });
  return fate;
}
