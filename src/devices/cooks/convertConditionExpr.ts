import { evaluateArithmetic } from '@/base/arithmetic';
import { systemLog } from '@/base/log';
import type { NotificationCondition } from '@/state/device/cookReports';
import { USUAL_INITIAL_TEMPERATURE } from './alertRules';

interface Formula {
  condition: NotificationCondition;
  /** Temperatures of the food, in °F. The initial one may not have been read yet. */
  initialTemp?: number;
  targetTemp?: number;
  removeTemp?: number;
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
