import { type AlertRuleQuery, findRuleIndex } from '@/state/process/readAlertRules';

// The app doesn't use these functions. What it needs to know about a cook's alerts is in `cooks/readAlertRules.ts`.

export const getPreviousCookingNotificationCategory = (search: AlertRuleQuery) =>
  search.cookingStateNotifications?.[findRuleIndex(search) - 1]?.notification_category;

export function isLastEvent(search: AlertRuleQuery): boolean {
  const index = findRuleIndex(search);
  return index >= 0 && index === (search.cookingStateNotifications?.length ?? 0) - 1;
}
