import { removeProbeNumber } from '@/base/catalogue/audioClips';
import { getFlipFormula, getRemovalTemp } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { AlertRuleTemplate } from '@/state/calculator/types';
import { parseCookingStateNotifications } from '@/state/process/readAlertRules';
import type { HistoryData } from './historyData';

const isFlip = ({ notification_category }: AlertRuleTemplate) => notification_category === Category.FLIP_FOOD;

/**
 * Returns the alert rules of a thermometer's past cook in a form that suits any probe and any food. A single flip
 * temperature was calculated from the food's initial temperature. Replace it with a formula, because warmer food would
 * otherwise get the flip alert at once. Keep several flip temperatures, because they were fixed.
 */
export function getRuleTemplates(data: HistoryData): AlertRuleTemplate[] {
  const rules = data.cooking_state_notifications ?? [];
  const removal = parseCookingStateNotifications(rules).removeTemp;
  const removeAt = getRemovalTemp({ removal, target: data.target_temp });
  const isFlipCalculated = !!removeAt && rules.filter(isFlip).length === 1;
  return rules.map((rule) => {
    const template = removeProbeNumber<AlertRuleTemplate>(rule);
    if (!isFlipCalculated || !isFlip(rule)) return template;
    return { ...template, condition: { internal_temp: { gte: getFlipFormula(removeAt) } } };
  });
}
