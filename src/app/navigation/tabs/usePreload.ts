import { useEffect } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { preloadSheet } from '@/ui/design/controls/drawer/DrawerBase';

/** The app comes to rest first. */
const DELAY_MS = 2000;

/** What a cook needs when the network has gone, and with it the way to load anything. */
const loadForTrouble = () => [
  import('@/cooking/thermometer/page/ThermometerActiveCook'),
  import('@/cooking/setup/EndCookDrawer'),
  import('@/cooking/setup/EndCookModal'),
  import('@/devices/alerts/drawers/DisconnectedDrawer'),
  import('@/devices/alerts/drawers/GlobalErrorDrawer'),
  import('@/ui/shared/dialogs/InfoDrawer'),
];

/** On phones it is there, and only has to run. */
const loadCode = () =>
  Promise.all([
    import('@/cooking/presets/preloadPresets'),
    preloadSheet(),
    import('../setupCook/SetupCookModalStack'),
    import('@/cooking/presets/screen/Presets'),
    ...loadForTrouble(),
  ]);

/** Loads what is often opened next before it is, so that nobody waits for it. */
export function usePreload(): void {
  useEffect(() => {
    const timer = setTimeout(async () => {
      const [{ preloadPresets }] = await loadPatiently(loadCode);
      void preloadPresets();
    }, DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
}
