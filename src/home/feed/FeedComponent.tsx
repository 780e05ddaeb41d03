/*
 * Maps one component of the home feed to the view that draws it, chosen by its GraphQL type name.
 * HomeFeed renders this for each row and passes down the state that rows share: the muted flag
 * with its toggle, and the function that opens a full-screen video. Each view gets just the props
 * it uses.
 */
import { memo } from 'react';
import type { HomeFeedComponent } from '@/cloud/graphql/documents/homeFeedTypes';
import { FeedBanner } from './banner/FeedBanner';
import { FeedChefTip } from './FeedChefTip';
import { FeedGreeting } from './FeedGreeting';
import type { VideoOpener } from './openedVideo';
import { FeedStories } from './recipes/FeedStories';
import { FeedTrailer } from './recipes/FeedTrailer';
import { FeedTrending } from './recipes/FeedTrending';
import { FeedHowTos } from './videos/FeedHowTos';
import { FeedKitchenInsights } from './videos/FeedKitchenInsights';

/**
 * The callbacks should keep their identity between renders, or memo can't skip rows that haven't
 * changed. HomeFeed passes a memoized toggle and a state setter.
 */
export interface FeedComponentProps {
  component?: HomeFeedComponent;
  muted: boolean;
  onMute: () => void;
  openVideo: VideoOpener;
}

export const FeedComponent = memo(function FeedComponent({
  component,
  muted,
  onMute,
  openVideo,
}: FeedComponentProps) {
  // A missing component has no type name and ends in the default case, like an unknown type.
  switch (component?.__typename) {
    case 'BannerComponent':
      return <FeedBanner banner={component.banner} openVideo={openVideo} />;
    case 'ChefTipComponent':
      return <FeedChefTip tip={component.tip} />;
    case 'GreetingComponent':
      return <FeedGreeting greeting={component.greeting} />;
    case 'StoryComponent':
      return <FeedStories stories={component.stories} order={component.order} />;
    case 'TrailerComponent':
      return <FeedTrailer recipe={component.recipe} muted={muted} onMute={onMute} />;
    case 'TrendingComponent':
      return <FeedTrending trending={component.trending} />;
    case 'HowtosComponent':
      return <FeedHowTos howtos={component.howtos} openVideo={openVideo} />;
    case 'KitchenInsightComponent':
      return (
        <FeedKitchenInsights
          kitchen_insight={component.kitchen_insight}
          muted={muted}
          openVideo={openVideo}
        />
      );
    // At this point the compiler has ruled out the types handled above, so only undefined may be
    // left. If HomeFeedComponent gains a type without a case here, the line below fails the type
    // check. It has no effect at run time.
    default:
      // Render nothing for types that the service has added since this version of the app.
      component satisfies undefined;
      return null;
  }
});
