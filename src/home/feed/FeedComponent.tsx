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
  /** When the feed was last refreshed. */
  lastTimeStamp: number;
}

function Row({ component, openVideo }: FeedComponentProps) {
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
}

/** The row of a component. A refresh shows what is new in it; until then it stays as it is. */
export const FeedComponent = memo(
  Row,
  (before, after) =>
    before.lastTimeStamp === after.lastTimeStamp &&
    before.component?.order === after.component?.order &&
    before.muted === after.muted &&
    before.onMute === after.onMute &&
    before.openVideo === after.openVideo,
);
