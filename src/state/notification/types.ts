import type { AppLinkData } from '@/platform/push/types';

/** An entry of the notification centre, as the users service keeps it. */
export interface NotificationItem {
  notification_id: string;
  title: string;
  body: string;
  created_at: string;
  /** The cooking category: a number or its text. */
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
