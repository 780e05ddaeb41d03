import { lazyScreen } from './lazyScreen';

/** The list of notifications. It is part of the Home tab, or a tab of its own if the app has no Home tab. */
export const NotificationCenter = lazyScreen(
  async () => (await import('@/profile/notifications/NotificationCenter')).NotificationCenter,
);
