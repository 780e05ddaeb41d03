import { type ReactElement, useState } from 'react';
import type { CookControlBannerContent } from '@/platform/remoteConfig/types';
import { useRemoteConfigContent } from '@/state/hooks/useRemoteConfigContent';
import { CookControlBanner } from './CookControlBanner';
import { CrossPromoteBanner } from './CrossPromoteBanner';

/**
 * Returns the banner below the appliances: the maker's news, otherwise an offer. After the user has closed news, no
 * offer follows.
 */
export function usePromotionalBanner({
  showCrossPromoteBanner,
}: {
  showCrossPromoteBanner: boolean;
}): ReactElement | undefined {
  const [isDismissed, setDismissed] = useState(false);
  const [leavingContent, setLeavingContent] = useState<CookControlBannerContent>();
  const { currentItemContent, markAsShown } = useRemoteConfigContent('cookControlBanner_');
  if (isDismissed) return undefined;
  const content = leavingContent ?? currentItemContent;
  if (content) {
    // Store at once that the news has been shown, because the user may close the app during the closing message.
    const close = () => {
      setLeavingContent(content);
      markAsShown();
    };
    return <CookControlBanner content={content} onClose={close} onDismiss={() => setDismissed(true)} />;
  }
  return showCrossPromoteBanner ? <CrossPromoteBanner /> : undefined;
}
