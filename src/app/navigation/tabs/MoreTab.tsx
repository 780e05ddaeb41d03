import type { ComponentProps } from 'react';
import { lazyScreen } from '../lazyScreen';
import { loadForMoreTab, usePreload } from './usePreload';

const Menu = lazyScreen(async () => (await import('@/profile/more/Preference')).Preference);

export function MoreTab(props: ComponentProps<typeof Menu>) {
  usePreload(loadForMoreTab);
  return <Menu {...props} />;
}
