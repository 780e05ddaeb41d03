import { type ReactElement, useState } from 'react';
import type { CookControlBannerContent } from '@/platform/remoteConfig/types';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { CookControlBanner } from './CookControlBanner';
import { CrossPromoteBanner } from './CrossPromoteBanner';

/** The banner at the foot of the appliances: the maker's own, or else an offer. A person who has closed one sees no other. */
export function usePromotionalBanner({
  showCrossPromoteBanner,
}: {
  showCrossPromoteBanner: boolean;
}): ReactElement | undefined {
  const [isDismissed, setDismissed] = useState(false);
  const [farewell, setFarewell] = useState<CookControlBannerContent>();
  const { currentItemContent, markAsShown } = useRemoteConfigContent('cookControlBanner_');
  if (isDismissed) return undefined;
  const content = farewell ?? currentItemContent;
  if (content) {
    // Remembered at once: the app may be closed before the last message goes.
    const close = () => {
      setFarewell(content);
      markAsShown();
    };
    return <CookControlBanner content={content} onClose={close} onDismiss={() => setDismissed(true)} />;
  }
  return showCrossPromoteBanner ? <CrossPromoteBanner /> : undefined;
}
