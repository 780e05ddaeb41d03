import { useEffect } from 'react';
import { loadPatiently } from '@/base/loadPatiently';
import { preloadPresets } from '@/cooking/presets/workers/preload';
import { preloadSheet } from '@/ui/design/controls/drawer/DrawerBase';

/** The app comes to rest first. */
const DELAY_MS = 2000;

/** On phones it is there, and only has to run. */
const loadCode = () =>
  Promise.all([
    preloadSheet(),
    import('../setupCook/SetupCookModalStack'),
    import('@/cooking/presets/screen/Presets'),
  ]);

/** Loads what is often opened next before it is, so that nobody waits for it. */
export function usePreload(): void {
  useEffect(() => {
    const timer = setTimeout(async () => {
      await loadPatiently(loadCode);
      preloadPresets();
    }, DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
}
