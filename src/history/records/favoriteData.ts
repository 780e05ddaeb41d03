import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { omitUnset } from '@/base/omitUnset';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getAlertTemperature } from '@/state/process/readAlertRules';
import type { CookRecord } from './historyData';
import { getRuleTemplates } from './ruleTemplates';

/** Fields that a favourite takes over from a past cook. All other fields only describe that one cook. */
const fields = [
  'icon',
  'image',
  'description',
  'doneness',
  'total_time',
  'target_temp',
  'cooking_time',
  'keep_warm',
  'post_sear',
  'cooking_method',
  'delay_time',
  'pres_level',
  'pres_release',
  'temp_level',
  'preheat_time',
  'preheat_enabled',
  'auto_cancel',
  'ambient_temp',
  'rest_time',
  'remove_temp',
  'temp_unit',
  'category',
  'notifications',
  // Fields of an oven's cook.
  'cooking_methods',
  'probe',
  'path',
] as const;

/** Returns a past cook's settings as a favourite. By default it has the cook's name. */
export function extractFavoriteDataFromHistory({ type, data }: CookRecord, name = data.name) {
  const rules = data.cooking_state_notifications;
  const favorite: Record<string, unknown> = omitUnset({
    ...Object.fromEntries(fields.map((field) => [field, data[field]])),
    name,
    ...(type && { category: type }),
    ...(rules && { notifications: getRuleTemplates(data) }),
  });
  if (favorite.category === COOKING_CATEGORY.MANUAL && data.description) favorite.doneness = data.description;

  const find = (category: number) =>
    (favorite.notifications as CookingStateNotification[] | undefined)?.find(
      (rule) => rule.notification_category === category,
    );
  const [removal, rest] = [find(Category.REMOVE_FROM_HEAT), find(Category.REST_TIME_COMPLETE)];
  if (removal) favorite.remove_temp = getAlertTemperature(removal);
  if (rest) favorite.rest_time = rest.timer;
  return favorite;
}
