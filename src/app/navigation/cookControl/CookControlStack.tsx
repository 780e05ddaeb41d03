import { useState } from 'react';
import { hasRecipes } from '@/app/navigation/availability';
import { TabStack, type TabStackProps } from '../tabs/TabStack';
import { loadForCookControl, usePreload } from '../tabs/usePreload';
import { cookControlRoutes } from './cookControlTable';

/** The content of the Cook Control tab. */
export function CookControlStack({ route }: Pick<TabStackProps, 'route'>) {
  usePreload(loadForCookControl);
  // The shop serves the places that have recipes. It holds for the whole run.
  const [initialParams] = useState(() => ({ showCrossPromoteBanner: hasRecipes() }));
  return <TabStack route={route} screens={cookControlRoutes} initialParams={initialParams} />;
}
