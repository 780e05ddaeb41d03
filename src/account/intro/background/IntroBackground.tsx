import { Suspense } from 'react';
import { lazyView } from '@/ui/design/controls/lazyView';

const BackgroundVideo = lazyView(() => import('./BackgroundVideo'));

/** The video behind the intro. The background stays dark until the video has loaded. */
export const IntroBackground = () => (
  <Suspense>
    <BackgroundVideo />
  </Suspense>
);
