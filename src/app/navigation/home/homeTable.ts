import { SCREENS } from '@/navigation/screens';
import { lazyScreen } from '../lazyScreen';
import { listRoutes } from '../modalRoutes';
import { NotificationCenter } from '../notificationCenter';

export const homeRoutes = listRoutes([
  { name: SCREENS.HOME_MAIN, component: lazyScreen(async () => (await import('@/home/Home')).Home) },
  { name: SCREENS.NOTIFICATION, component: NotificationCenter },
]);
