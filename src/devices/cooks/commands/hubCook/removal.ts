import { type SagaGenerator, select } from 'typed-redux-saga';
import { USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { getTrigger } from '@/devices/cooks/cookEnd';
import { getInternalTemp, isPastEvent, parseCookingStateNotifications } from '@/devices/cooks/readAlertRules';
import { findClosingRule, makeClosingRule } from '@/devices/protocol/closingRule';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { recordedDataSelector } from '@/state/device/selectors';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { CommandFate } from '../judgeCommand';
import type { HubCook } from './hubWord';
import { makeRules, orderRule, replaceRules } from './rules';

/** The rule that calls the food off the heat. One that food has gone back to the heat for stands behind the first. */
export const findRemoval = ({ cooking_state_notifications: rules }: CookProcess) =>
  rules?.findLast(({ notification_category }) => notification_category === Category.REMOVE_FROM_HEAT);

/** Whether a hub has come past one of a cook's alerts, which then never sounds again. */
export function isOver(process: CookProcess, { notification_id }: CookingStateNotification): boolean {
  const { cooking_state_notifications, state_notification } = process;
  const search = { notificationId: notification_id, cookingStateNotifications: cooking_state_notifications };
  return (
    getTrigger(process)?.notification_id === notification_id ||
    isPastEvent({ ...search, currentId: state_notification?.notification_id })
  );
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
 * The food goes back to the heat. Its alerts are over, so new ones come behind them, and what the hub still waits for of the old
 * ones goes.
 */
function* cookOn(cook: HubCook, process: CookProcess, removal: number): SagaGenerator<CommandFate> {
  const rules = process.cooking_state_notifications ?? [];
  const { restTime } = parseCookingStateNotifications(rules);
  const added = yield* makeRules(cook, [
    // The first alert is left out: it would wait for the heat.
    { notification_category: Category.FLIP_FOOD },
    { notification_category: Category.REMOVE_FROM_HEAT, value: removal },
    { notification_category: Category.REST_TIME_COMPLETE, value: restTime },
  ]);
  if (findClosingRule(rules)) added.push(makeClosingRule());
  const outdated = rules.filter((rule) => !isOver(process, rule));
  return yield* replaceRules(cook, { added, outdated });
}

/** Has a hub call the food off the heat at another temperature, in °F. */
export function* moveRemoval(cook: HubCook, temperature: number): SagaGenerator<CommandFate> {
  const process = (yield* select(uniqueProcessSelector, { processId: cook.sessionId })) ?? {};
  const rule = findRemoval(process);
  if (!rule) return 'refused';
  if (getInternalTemp(rule) === temperature) return 'done';
  const hasBeenCalled = isOver(process, rule);
  // Food that has this temperature already has nothing to go back for.
  if (hasBeenCalled && temperature > (process.internal_temp ?? 0)) {
    return yield* cookOn(cook, process, temperature);
  }
  const update = { condition: { internal_temp: { gte: temperature } } };
  const fate = yield* orderRule(cook, { ruleId: rule.notification_id, update });
  return fate === 'done' && !hasBeenCalled ? yield* keepOrder(cook, process, rule, temperature) : fate;
}
