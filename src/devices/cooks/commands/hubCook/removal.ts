import { type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { withNewIds } from '@/devices/cooks/alertRules';
import { isOver } from '@/devices/cooks/cookEnd';
import { getInternalTemp } from '@/devices/cooks/readAlertRules';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { recordedDataSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { CommandFate } from '../judgeCommand';
import type { HubCook } from './hubWord';
import { addRules, getRules, orderRule, removeRules, renewAirRules } from './rules';

const isRemoval = ({ notification_category }: CookingStateNotification) =>
  notification_category === Category.REMOVE_FROM_HEAT;

/** The rule that calls the food off the heat. Behind it may stand one for food that has gone back: the last one counts. */
export const findRemoval = ({ cooking_state_notifications: rules }: CookProcess) =>
  rules?.findLast(isRemoval);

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
  const recorded = yield* select(recordedDataSelector, { recordedDataId: cook.sessionId });
  const from = recorded?.internal_temp || USUAL_INITIAL_TEMPERATURE;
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
 * that. Only recipes mean to call twice.
 */
export function findFirstCall(process: CookProcess): CookingStateNotification[] {
  const { cooking_state_notifications: rules = [], type } = process;
  const first = rules.find(isRemoval);
  const latest = findRemoval(process);
  const isBack = first && latest && isOver(process, first) && !isOver(process, latest);
  return isBack && type !== COOKING_CATEGORY.GUIDED_COOKING
    ? rules.slice(rules.indexOf(first), rules.indexOf(latest))
    : [];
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

/** The food goes back to the heat, and the hub begins anew with its removal and all that follows. */
function* cookOn(
  cook: HubCook,
  call: readonly CookingStateNotification[],
  temperature: number,
): SagaGenerator<CommandFate> {
  const [removal, ...following] = withNewIds(call);
  if (!removal) return 'refused';
  // The first alert of a cook waits for the heat, where the food may be already.
  const { trigger_start: _, ...again } = removal;
  const condition = { internal_temp: { gte: temperature } };
  const fate = yield* addRules(cook, [{ ...again, condition }, ...following]);
  return fate === 'done' ? yield* forgetCall(cook, call) : fate;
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
  const process = (yield* select(uniqueProcessSelector, { processId: cook.sessionId })) ?? {};
  const rules = process.cooking_state_notifications ?? [];
  const rule = findRemoval(process);
  if (!rule) return 'refused';
  const before = getInternalTemp(rule) ?? 0;
  const hasBeenCalled = isOver(process, rule);
  if (hasBeenCalled && (goesBack || temperature > before)) {
    return yield* cookOn(cook, rules.slice(rules.indexOf(rule)), temperature);
  }
  if (before === temperature) return yield* forgetCall(cook, findFirstCall(process));
  const update = { condition: { internal_temp: { gte: temperature } } };
  const fate = yield* orderRule(cook, { ruleId: rule.notification_id, update });
  return fate === 'done' && !hasBeenCalled ? yield* keepOrder(cook, process, rule, temperature) : fate;
}
