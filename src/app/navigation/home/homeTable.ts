import { SCREENS } from '@/navigation/screens';
import { defineRoutes } from '../defineRoutes';
import { lazyScreen } from '../lazyScreen';
import { NotificationCenter } from '../notificationCenter';

export const homeRoutes = defineRoutes([
  { name: SCREENS.HOME_MAIN, component: lazyScreen(async () => (await import('@/home/Home')).Home) },
  { name: SCREENS.NOTIFICATION, component: NotificationCenter },
]);
