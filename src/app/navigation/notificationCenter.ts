import { lazyScreen } from './lazyScreen';

/** A screen of the Home tab, and a tab of its own where there is no Home. */
export const NotificationCenter = lazyScreen(
  async () => (await import('@/profile/notifications/NotificationCenter')).NotificationCenter,
);
