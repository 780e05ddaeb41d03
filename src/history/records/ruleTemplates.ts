import { forgetProbe } from '@/base/catalogue/audioClips';
import { getFlipFormula, getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { AlertRuleTemplate } from '@/state/calculator/types';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { HistoryData } from './historyData';

const isFlip = ({ notification_category }: AlertRuleTemplate) => notification_category === Category.FLIP_FOOD;

/**
 * The alert rules of a thermometer's past cook, for any probe and any food. When to turn the food was worked out from what it was
 * that day: for food that is warmer now, the alert would sound at once. Food that is turned more than once has temperatures of its own
 * for that.
 */
export function getRuleTemplates(data: HistoryData): AlertRuleTemplate[] {
  const rules = data.cooking_state_notifications ?? [];
  const removal = parseCookingStateNotifications(rules).removeTemp;
  const removeAt = getRemovalTemp({ removal, target: data.target_temp });
  const isWorkedOut = !!removeAt && rules.filter(isFlip).length === 1;
  return rules.map((rule) => {
    const template = forgetProbe<AlertRuleTemplate>(rule);
    if (!isWorkedOut || !isFlip(rule)) return template;
    return { ...template, condition: { internal_temp: { gte: getFlipFormula(removeAt) } } };
  });
}
