import { randomUuid } from '@/base/randomIds';
import type { CookingStateNotification } from '@/state/device/cookReports';

/** The hub ends a cook by itself this many seconds after the last alert. */
const CLOSING_TIMER_SEC = 300;

/**
 * Returns the rule that ends a cook. It is the last rule of every cook that no recipe ends. It has no category, because
 * it doesn't alert.
 */
export const makeClosingRule = (): CookingStateNotification => ({
  notification_id: randomUuid(),
  timer: CLOSING_TIMER_SEC,
});

export const findClosingRule = (
  rules: readonly CookingStateNotification[] = [],
): CookingStateNotification | undefined =>
  rules.find((rule) => rule.notification_category == null && rule.timer === CLOSING_TIMER_SEC);
