import { Suspense } from 'react';
import { lazyView } from '@/ui/design/controls/lazyView';

const Film = lazyView(() => import('./Film'));

/** The page stays dark until the film has come. */
export const IntroBackground = () => (
  <Suspense>
    <Film />
  </Suspense>
);
