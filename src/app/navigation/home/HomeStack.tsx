import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForHome, usePreload } from '../tabs/usePreload';
import { homeRoutes } from './homeTable';

export function HomeStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForHome);
  return <TabStack route={route} screens={homeRoutes} />;
}
