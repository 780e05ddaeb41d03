import type { ComponentType } from 'react';
import { SCREENS, type ScreenName } from '@/navigation/screens';
import { FourOhFourScreen } from './FourOhFourScreen';
import { MainTabs } from './tabs/MainTabs';
import { getShownTabs } from './tabs/tabTable';

/**
 * The component of each route of the root stack that has one; a navigation to any other route opens the not-found
 * screen. What the first start shows is imported, everything else is a `lazyScreen`. Order, options and conditions
 * are in `rootGroups.ts`.
 */
// biome-ignore lint/suspicious/noExplicitAny: each screen has params of its own
export const screenTable: Partial<Record<ScreenName, ComponentType<any>>> = {
  [SCREENS.MAIN]: getShownTabs().length > 0 ? MainTabs : undefined,
  [SCREENS.FOUR_OH_FOUR]: FourOhFourScreen,
};
