import { memo } from 'react';
import type { HomeFeedComponent } from '@/cloud/graphql/documents/homeFeedTypes';
import { FeedBanner } from './banner/FeedBanner';
import { FeedChefTip } from './FeedChefTip';
import { FeedGreeting } from './FeedGreeting';
import type { OpenVideo } from './openVideo';

export interface FeedComponentProps {
  component?: HomeFeedComponent;
  /** Whether the films of the feed are silent. */
  muted: boolean;
  onMute: () => void;
  openVideo: OpenVideo;
}

/** The row of a component. It is drawn anew when what it shows has changed. */
export const FeedComponent = memo(function FeedComponent({ component, openVideo }: FeedComponentProps) {
  switch (component?.__typename) {
    case 'BannerComponent':
      return <FeedBanner banner={component.banner} openVideo={openVideo} />;
    case 'ChefTipComponent':
      return <FeedChefTip tip={component.tip} />;
    case 'GreetingComponent':
      return <FeedGreeting greeting={component.greeting} />;
    default:
      return null;
  }
});
