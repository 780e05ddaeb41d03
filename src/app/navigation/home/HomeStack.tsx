import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForHome, usePreload } from '../tabs/usePreload';
import { homeRoutes } from './homeTable';

/** The content of the Home tab. */
export function HomeStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForHome);
  return <TabStack route={route} screens={homeRoutes} />;
}
