import { randomUuid } from '@/base/randomIds';
import type { CookingStateNotification } from '@/state/device/cookReports';

/** After the last alert the hub ends the cook by itself, so many seconds later. */
const CLOSING_TIMER_SEC = 300;

/** The last rule of every cook that no recipe ends. It says nothing, so it has no category. */
export const makeClosingRule = (): CookingStateNotification => ({
  notification_id: randomUuid(),
  timer: CLOSING_TIMER_SEC,
});

export const findClosingRule = (
  rules: readonly CookingStateNotification[] = [],
): CookingStateNotification | undefined =>
  rules.find((rule) => rule.notification_category == null && rule.timer === CLOSING_TIMER_SEC);
