import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import { randomUuid } from '@/base/randomIds';
import type { OvenCookMethod } from '@/cooking/oven/settings/types';
import type { AlertRuleTemplate, ToafPresetSettings } from '@/state/calculator/types';
import type { CookingStateNotification } from '@/state/device/cookReports';
import type { NotificationCategoryRecord, ProbeRecord } from '@/state/device/types';

interface Templates {
  notifications: readonly AlertRuleTemplate[];
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
  probeNumber?: number;
  /** Whether the rules are for a hub. Hubs play audio, and identify alert categories by number. */
  isThermometer?: boolean;
}

/**
 * Returns a preset's alert rules with the texts and sounds of their categories. Rules with unknown categories are
 * dropped, with two exceptions: all rules are kept if no categories are loaded, and hubs always keep the alert that the
 * food is done.
 */
export function getFullNotificationData({
  notifications,
  notificationCategories = [],
  probeNumber,
  isThermometer = false,
}: Templates): CookingStateNotification[] {
  const field = isThermometer ? 'notification_category' : 'notification_category_text';
  const name = (clip: string) =>
    probeNumber === undefined ? clip : clip.replace('{probe_number}', String(probeNumber));
  return notifications.flatMap((template) => {
    const category = notificationCategories.find((entry) => entry[field] === template.notification_category);
    const isEssential = isThermometer && template.notification_category === Category.REMOVE_FROM_HEAT;
    const canAlertWithoutCategory = isEssential || notificationCategories.length === 0;
    if (!category && !canAlertWithoutCategory) return [];
    const { description, display_text, short_display_text, audio_clips, reminder_time } = category ?? {};
    return {
      notification_id: randomUuid(),
      ...template,
      ...omitUnset({ description, display_text, short_display_text }),
      ...(isThermometer && audio_clips && { audio_clips: audio_clips.map(name) }),
      ...(reminder_time && { reminder: reminder_time }),
    };
  });
}

interface OvenRules {
  cookingMethods: readonly OvenCookMethod[];
  /** Settings of the preset, without the user's changes. */
  cookingSettings: ToafPresetSettings;
  notificationCategories: readonly NotificationCategoryRecord[] | undefined;
  selectedProbe: Pick<ProbeRecord, 'address' | 'number'> | undefined;
}

/**
 * Returns the cooking functions of an oven's cook with the preset's alert rules. With a probe, these are the rules for
 * probes, if there are any.
 */
export const getActionsWithNotifications = ({
  cookingMethods,
  cookingSettings,
  notificationCategories,
  selectedProbe,
}: OvenRules): OvenCookMethod[] =>
  cookingMethods.map((method, index) => {
    const { time_based, temp_based } = cookingSettings.cooking_methods?.[index] ?? {};
    const probeRules = selectedProbe?.address ? temp_based?.cooking_state_notifications : undefined;
    const notifications = probeRules?.length ? probeRules : time_based?.cooking_state_notifications;
    if (!notifications?.length) return method;
    return {
      ...method,
      cooking_state_notifications: getFullNotificationData({
        notifications,
        notificationCategories,
        probeNumber: selectedProbe?.number,
      }),
    };
  });
