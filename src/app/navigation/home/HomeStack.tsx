import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { homeRoutes } from './homeTable';

/** The content of the Home tab. */
export const HomeStack = ({ route }: Pick<TabStackProps, 'route'>) => (
  <TabStack route={route} screens={homeRoutes} />
);
