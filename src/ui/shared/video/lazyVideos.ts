import { lazyView } from '@/ui/design/controls/lazyView';

/** Views that load their code when they are first shown, because the video player is large. */
export const FullScreenVideo = lazyView(() => import('./FullScreenVideo'));
export const LegacyVideo = lazyView(() => import('./LegacyVideo'));
