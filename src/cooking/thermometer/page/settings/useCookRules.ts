/*
 * Looks up the id of a cook's alert rule and builds new rules, keeping the built ones so that a
 * later lookup finds them before the hub reports them.
 */
import { useRef } from 'react';
import { useRuleMaker } from '@/cooking/thermometer/state/useRuleMaker';
import type { AlertRuleRow } from '@/devices/cooks/alertRules';
import { getCookingNotificationId } from '@/devices/cooks/readAlertRules';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { LiveCook } from './liveCook';

/** The alert rules of a running cook: those that the hub has reported, and new ones that it hasn't yet. */
export function useCookRules({ sessionId, cookingStateNotifications, sessionNotifications }: LiveCook) {
  const makeRules = useRuleMaker(sessionId);
  const sentRules = useRef<CookingStateNotification[]>([]);
  return {
    // Ids that the hub has reported win over those of rules built here. The ref is read at the
    // time of the call, so rules made since the last render count too.
    getRuleId: (notificationCategory: number) =>
      [cookingStateNotifications, sessionNotifications, sentRules.current]
        .map((rules) => getCookingNotificationId({ notificationCategory, cookingStateNotifications: rules }))
        .find(Boolean) ?? '',
    makeRules(data: AlertRuleRow[]) {
      const rules = makeRules(data);
      sentRules.current = [...rules, ...sentRules.current];
      return rules;
    },
  };
}
