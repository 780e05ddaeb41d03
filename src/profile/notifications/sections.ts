import { i18n } from '@/i18n/i18n';
import type { NotificationItem, NotificationSection } from '@/state/notification/types';

/** Divides a list of notifications into new and earlier ones. */
export function createNotificationSectionList(items: readonly NotificationItem[]): NotificationSection[] {
  const isNew = ({ is_new }: NotificationItem) => is_new === true;
  return [
    { title: i18n.t('components:notification.new'), data: items.filter(isNew) },
    { title: i18n.t('components:notification.earlier'), data: items.filter((item) => !isNew(item)) },
  ].filter(({ data }) => data.length > 0);
}
