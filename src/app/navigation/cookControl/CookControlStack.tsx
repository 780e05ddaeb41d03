import { useState } from 'react';
import { hasRecipes } from '@/app/navigation/availability';
import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForCookControl, usePreload } from '../tabs/usePreload';
import { cookControlRoutes } from './cookControlTable';

export function CookControlStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForCookControl);
  // Show the shop's banner only where recipes are available. Checked once, because the params can't change until the
  // app restarts.
  const [initialParams] = useState(() => ({ showCrossPromoteBanner: hasRecipes() }));
  return <TabStack route={route} screens={cookControlRoutes} initialParams={initialParams} />;
}
