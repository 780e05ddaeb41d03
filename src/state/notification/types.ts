import type { AppLinkData } from '@/platform/push/types';

/** An entry in the list of notifications, as the users service stores it. */
export interface NotificationItem {
  notification_id: string;
  title: string;
  body: string;
  created_at: string;
  /** The cooking category, as a number or a text. */
  category?: number | string;
  /** A picture's name or address. */
  image?: string;
  is_new?: boolean;
  notification_data?: AppLinkData;
}

export interface NotificationSection {
  title: string;
  data: NotificationItem[];
}
