import { indexOf, type RuleById } from '@/state/process/readAlertRules';

// Nothing in the app asks for these. What it asks of a cook's alerts is in `cooks/readAlertRules.ts`.

export const getPreviousCookingNotificationCategory = (search: RuleById) =>
  search.cookingStateNotifications?.[indexOf(search) - 1]?.notification_category;

export function isLastEvent(search: RuleById): boolean {
  const index = indexOf(search);
  return index >= 0 && index === (search.cookingStateNotifications?.length ?? 0) - 1;
}
