/*
 * Keeps the upper and lower ambient alerts of a cook and turns a new range into hub commands. Each
 * side has a setting slot whose local value is displayed, and the slot's request id goes with an
 * update or deletion. New rules are collected and sent together under a third slot.
 */
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import type { AlertRuleRow } from '@/devices/cooks/alertRules';
import { isNotificationExist } from '@/devices/cooks/readAlertRules';
import { useDevice } from '@/state/device/useDevice';
import type { RangeSelectorModalValue } from '@/ui/shared/selectors/validators';
import type { LiveCook } from './liveCook';
import type { useCookRules } from './useCookRules';
import { useSettingCommand } from './useSettingCommand';
import type { useSettingsData } from './useSettingsData';

interface Options {
  cook: LiveCook;
  live: ReturnType<typeof useSettingsData>;
  rules: ReturnType<typeof useCookRules>;
}

/** The alerts of a running cook when the air around the food gets too hot or too cold. */
export function useAmbientAlerts({ cook, live, rules }: Options) {
  const { deviceId, sessionId, sessionNotifications, isFinished } = cook;
  const { deviceFunctions: hub } = useDevice({ deviceId });
  const drop = useSettingCommand({ deviceId, recordedValue: live.ambientDrop });
  const rise = useSettingCommand({ deviceId, recordedValue: live.ambientRise });
  const newAlerts = useSettingCommand({
    deviceId,
    recordedValue: undefined,
    // Added rules share one request that belongs to neither side, so its failure has to reset
    // both.
    onFailed() {
      rise.reset();
      drop.reset();
    },
  });

  function changeAmbientAlerts({ bottom, top }: RangeSelectorModalValue) {
    if (isFinished) return;
    // An empty or zero limit becomes undefined, which means no alert on that side.
    const sides = [
      { category: Category.AMBIENT_RISE, slot: rise, recorded: live.ambientRise, value: top || undefined },
      { category: Category.AMBIENT_DROP, slot: drop, recorded: live.ambientDrop, value: bottom || undefined },
    ];
    const added: AlertRuleRow[] = [];
    // With 200 below and nothing above, a range of 225 to 300 updates the lower rule at once and
    // puts the upper one in `added`.
    for (const { category, slot, recorded, value } of sides) {
      if (value === slot.localValue) continue;
      // One that is in the list and has a value, though none is shown, is being deleted.
      const hasRule =
        !!slot.localValue ||
        (!recorded &&
          isNotificationExist({ notificationCategory: category, notifications: sessionNotifications }));
      slot.setLocalValue(value);
      if (!hasRule) {
        added.push({ notification_category: category, value });
        continue;
      }
      const rule = {
        sessionId,
        notificationId: rules.getRuleId(category),
        requestId: slot.generateRequestId(),
      };
      if (!value) hub.deleteSessionNotification(rule);
      else {
        // Rising alerts compare with gt, dropping ones with lt.
        const ambient_temp = category === Category.AMBIENT_RISE ? { gt: value } : { lt: value };
        hub.updateSessionNotification({ ...rule, update: { condition: { ambient_temp } } });
      }
    }
    // Without this, a mere change or deletion would also send an empty list of new rules.
    if (added.length === 0) return;
    const notifications = rules.makeRules(added);
    hub.setSessionNotification({ sessionId, requestId: newAlerts.generateRequestId(), notifications });
  }
  return { rise: rise.localValue, drop: drop.localValue, changeAmbientAlerts };
}
