import { lazyView } from '@/ui/design/controls/lazyView';

/** The panel of all drawers. It brings the gesture and animation libraries, which the app loads before anybody opens one. */
export const LateSheet = lazyView(() => import('./Sheet'));
