import { findRuleIndex, type RuleById } from '@/state/process/readAlertRules';

// The app doesn't use these functions. What it needs to know about a cook's alerts is in `cooks/readAlertRules.ts`.

export const getPreviousCookingNotificationCategory = (search: RuleById) =>
  search.cookingStateNotifications?.[findRuleIndex(search) - 1]?.notification_category;

export function isLastEvent(search: RuleById): boolean {
  const index = findRuleIndex(search);
  return index >= 0 && index === (search.cookingStateNotifications?.length ?? 0) - 1;
}
