import { type ReactElement, useState } from 'react';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { CookControlBanner } from './CookControlBanner';
import { CrossPromoteBanner } from './CrossPromoteBanner';

/** The banner at the foot of the appliances: the maker's own, or else an offer. Who has closed one sees no other. */
export function usePromotionalBanner({
  showCrossPromoteBanner,
}: {
  showCrossPromoteBanner: boolean;
}): ReactElement | undefined {
  const [isDismissed, setDismissed] = useState(false);
  const { currentItemContent, markAsShown } = useRemoteConfigContent('cookControlBanner_');
  if (isDismissed) return undefined;
  if (currentItemContent) {
    const dismiss = () => {
      setDismissed(true);
      markAsShown();
    };
    return <CookControlBanner content={currentItemContent} onDismiss={dismiss} />;
  }
  return showCrossPromoteBanner ? <CrossPromoteBanner /> : undefined;
}
