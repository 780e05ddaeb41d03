import { lazyView } from '@/ui/design/controls/lazyView';

/**
 * The panel of all drawers. It needs the gesture and animation libraries, so it is loaded separately, but before the
 * user opens a drawer.
 */
export const LazySheet = lazyView(() => import('./Sheet'));
