import { evaluateArithmetic } from '@/base/arithmetic';
import { getRemovalTemp, USUAL_INITIAL_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { Errors } from '@/base/errors';
import { systemLog } from '@/base/log';
import type { CookingStateNotification, NotificationCondition } from './cookReports';

/** Temperatures of the food, in °F. */
interface Temperatures {
  /** Undefined if the food hasn't been measured yet. */
  initialTemp?: number;
  targetTemp?: number;
  removeTemp?: number;
}

interface Formula extends Temperatures {
  condition: NotificationCondition;
}

/** Returns an alert's limit as a number. Returns undefined for a text that isn't a valid formula. */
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

/** Returns an alert's condition with numbers instead of formulas, as appliances need it. */
export function convertConditionExpr({
  condition,
  initialTemp = USUAL_INITIAL_TEMPERATURE,
  targetTemp,
  removeTemp,
}: Formula): NotificationCondition {
  const variables = { initial_temp: initialTemp, target_temp: targetTemp, remove_temp: removeTemp };
  const entries = Object.entries(condition).flatMap(([measure, comparisons]) => {
    const lastComparison = Object.entries(comparisons ?? {})
      .map(([operator, limit]) => [operator, toNumber(limit, variables)] as const)
      .findLast(([, limit]) => limit !== undefined);
    return lastComparison ? [[measure, Object.fromEntries([lastComparison])]] : [];
  });
  return Object.fromEntries(entries);
}

type Rule = Partial<CookingStateNotification>;

/**
 * Whether each alert fires at a lower temperature than the next one, and all of them fire before the food comes off the
 * heat.
 */
function isInOrder(rules: readonly Rule[], removeAt = Number.POSITIVE_INFINITY): boolean {
  const alerts = rules.filter((rule) => rule.notification_category !== Category.REMOVE_FROM_HEAT);
  const temperatures = alerts.flatMap(({ condition }) => condition?.internal_temp?.gte ?? []);
  return temperatures.every((temperature, index) => temperature < (temperatures[index + 1] ?? removeAt));
}

/**
 * Returns the alert rules of a preset's or recipe's cook, with numbers instead of formulas. Rules whose formula fails
 * are left out, because a hub refuses a cook with an empty condition. Only the alert to take the food off the heat is
 * always kept: if its formula fails, it fires at the food's removal temperature. Throws if the food has no removal
 * temperature either.
 */
export function evaluateAlertRules<Template extends Rule>(
  rules: readonly Template[],
  temperatures: Temperatures,
): Template[] {
  const { removeTemp: removal, targetTemp: target } = temperatures;
  const removeAt = getRemovalTemp({ removal, target });
  const workOut = (initialTemp: number | undefined) =>
    rules.flatMap((rule) => {
      // Skip a rest without a duration: the user doesn't want one, and a hub would never end it.
      if (rule.notification_category === Category.REST_TIME_COMPLETE && !rule.timer) return [];
      if (!rule.condition) return rule;
      const condition = convertConditionExpr({ ...temperatures, condition: rule.condition, initialTemp });
      if (Object.keys(condition).length > 0) return { ...rule, condition };
      const { notification_category } = rule;
      systemLog.error('Failed to evaluate an alert’s formula', {
        notification_category,
        condition: rule.condition,
      });
      if (notification_category !== Category.REMOVE_FROM_HEAT) return [];
      if (!removeAt) throw Errors.RequestFailed({ message: 'The preset has no temperature for its alert' });
      return { ...rule, condition: { internal_temp: { gte: removeAt } } };
    });
  const byReading = workOut(temperatures.initialTemp);
  // If the probe's reading puts the alerts in the wrong order, calculate them without it. The probe may still be hot
  // from the last food, and the alert to flip the food would come too late or never.
  const workedOut = isInOrder(byReading, removeAt) ? byReading : workOut(undefined);
  const [first] = workedOut;
  // The first rule has to wait until the food is on the heat, even if the original first rule was left out.
  const start = rules[0]?.trigger_start;
  return first && start && !first.trigger_start
    ? [{ ...first, trigger_start: start }, ...workedOut.slice(1)]
    : workedOut;
}
