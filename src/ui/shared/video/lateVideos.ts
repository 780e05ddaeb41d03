import { lazyView } from '@/ui/design/controls/lazyView';

/** The video player is big, and comes with the first video. */
export const FullScreenVideo = lazyView(() => import('./FullScreenVideo'));
export const LegacyVideo = lazyView(() => import('./LegacyVideo'));
