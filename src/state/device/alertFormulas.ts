import { evaluateArithmetic } from '@/base/arithmetic';
import { getRemovalTemp, USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { Errors } from '@/base/errors';
import { systemLog } from '@/base/log';
import type { CookingStateNotification, NotificationCondition } from './cookReports';

/** Of the food, in °F. */
interface Temperatures {
  /** It may not have been read yet. */
  initialTemp?: number;
  targetTemp?: number;
  removeTemp?: number;
}

interface Formula extends Temperatures {
  condition: NotificationCondition;
}

/** The number that a limit comes to; nothing for a text that is no formula, or one that can't be worked out. */
function toNumber(limit: unknown, variables: Record<string, number | undefined>): unknown {
  if (typeof limit !== 'string') return limit;
  const [, expression] = /^expr\((.*)\)$/s.exec(limit) ?? [];
  if (expression === undefined) return undefined;
  try {
    const value = evaluateArithmetic(expression, variables);
    return Number.isFinite(value) ? value : undefined;
  } catch (error) {
    systemLog.error('Error parsing condition expression', 'expression', limit, 'error', error);
    return undefined;
  }
}

/** The condition of an alert's rule with numbers in place of its formulas, as appliances take it. */
export function convertConditionExpr({
  condition,
  initialTemp = USUAL_INITIAL_TEMPERATURE,
  targetTemp,
  removeTemp,
}: Formula): NotificationCondition {
  const variables = { initial_temp: initialTemp, target_temp: targetTemp, remove_temp: removeTemp };
  const entries = Object.entries(condition).flatMap(([measure, comparisons]) => {
    const kept = Object.entries(comparisons ?? {})
      .map(([operator, limit]) => [operator, toNumber(limit, variables)] as const)
      .findLast(([, limit]) => limit !== undefined);
    return kept ? [[measure, Object.fromEntries([kept])]] : [];
  });
  return Object.fromEntries(entries);
}

type Rule = Partial<CookingStateNotification>;

/** Whether each alert on the way to the removal comes before the next one. */
function isInOrder(rules: readonly Rule[], removeAt = Number.POSITIVE_INFINITY): boolean {
  const alerts = rules.filter((rule) => rule.notification_category !== Category.REMOVE_FROM_HEAT);
  const temperatures = alerts.flatMap(({ condition }) => condition?.internal_temp?.gte ?? []);
  return temperatures.every((temperature, index) => temperature < (temperatures[index + 1] ?? removeAt));
}

/**
 * The alert rules of a preset's or recipe's cook, with numbers in place of their formulas. A hub refuses a cook with an empty condition,
 * so a rule that can't be worked out is left out. Only the alert to take the food off the heat never is: it sounds at the
 * food's own temperature instead, and without one there is no cook.
 */
export function workOutRules<Template extends Rule>(
  rules: readonly Template[],
  temperatures: Temperatures,
): Template[] {
  const { removeTemp: removal, targetTemp: target } = temperatures;
  const removeAt = getRemovalTemp({ removal, target });
  const workOut = (initialTemp: number | undefined) =>
    rules.flatMap((rule) => {
      // Somebody wanted no rest, and a hub would never end one without a time.
      if (rule.notification_category === Category.REST_TIME_COMPLETE && !rule.timer) return [];
      if (!rule.condition) return rule;
      const condition = convertConditionExpr({ ...temperatures, condition: rule.condition, initialTemp });
      if (Object.keys(condition).length > 0) return { ...rule, condition };
      const { notification_category } = rule;
      systemLog.error('An alert can’t be worked out', { notification_category, condition: rule.condition });
      if (notification_category !== Category.REMOVE_FROM_HEAT) return [];
      if (!removeAt) throw Errors.RequestFailed({ message: 'The preset has no temperature to alert at' });
      return { ...rule, condition: { internal_temp: { gte: removeAt } } };
    });
  const byReading = workOut(temperatures.initialTemp);
  // A probe that is still hot from the last steak says nothing of the next one, which would be turned too late or never.
  const workedOut = isInOrder(byReading, removeAt) ? byReading : workOut(undefined);
  const [first] = workedOut;
  // The first rule waits until the food is on the heat.
  const start = rules[0]?.trigger_start;
  return first && start && !first.trigger_start
    ? [{ ...first, trigger_start: start }, ...workedOut.slice(1)]
    : workedOut;
}
