/*
 * Draws a row of story cards under a heading, and opens the stories at the card that is pressed.
 * `useStoryImpressions` supplies the list's scroll handlers and visibility callback: the list
 * reports the cards in sight, the hook keeps the latest report, and logs from it once the list
 * stands still. A press is logged before the navigation starts.
 */
import { memo, useEffect, useRef } from 'react';
import { type ListViewToken, View } from 'react-native';
import type { Story } from '@/cloud/graphql/documents/homeFeedTypes';
import { SCREENS } from '@/navigation/screens';
import { useAppNavigation } from '@/navigation/useAppNavigation';
import { useImmediateViewability } from '@/ui/shared/lists/useImmediateViewability';
import { useScrollMonitor } from '@/ui/shared/lists/useScrollMonitor';
import { Header } from '@/ui/shared/screen/Header';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { logStoryCardClick, logStoryCardImpression } from '../feedAnalytics';
import { StyledCategoryList, WrappedStoryCard } from '../StoryCard';

interface Props {
  stories?: readonly (Story | null)[] | null;
  /** Position of the stories in the feed. */
  order: number;
}

/**
 * A card counts as visible once 90 percent of it is in sight, so one that is half cut off at the
 * edge isn't logged.
 */
const viewabilityConfig = { itemVisiblePercentThreshold: 90 };

const getKey = (story: Story | null) => story?.story_id ?? '';

/**
 * Returns properties for the list, which log the cards that the user has seen. Each card is logged once, and not while
 * the list is scrolling.
 */
function useStoryImpressions() {
  const sight = useImmediateViewability<Story | null>();
  const { scrolling, scrollHandlers } = useScrollMonitor();
  // The latest report, kept because cards that come into sight during scrolling are logged only
  // after it. A ref, since a change needn't render the row again.
  const visible = useRef<ListViewToken[]>([]);
  // Keys of the cards logged so far. They last as long as the row is mounted, so a card that is
  // scrolled away and back isn't logged again.
  const logged = useRef(new Set<string>());
  const log = useStableCallback(() => {
    if (scrolling) return;
    for (const { item: story, key, index } of visible.current) {
      // A null story has no card to log. The index may be missing by its type, but the impression
      // needs one.
      if (!story || index === undefined || logged.current.has(key)) continue;
      logged.current.add(key);
      logStoryCardImpression({ story, index });
    }
  });
  // Catches up when scrolling ends. Reports that arrived during it were only stored, and there may
  // be no new one if the same cards stay in sight.
  useEffect(() => {
    if (!scrolling) log();
  }, [scrolling, log]);
  const onViewableItemsChanged = useStableCallback((report: { viewableItems: ListViewToken[] }) => {
    visible.current = report.viewableItems;
    log();
  });
  return { ...sight, ...scrollHandlers, viewabilityConfig, onViewableItemsChanged };
}

export const FeedStories = memo(function FeedStories({ stories, order }: Props) {
  const { navigate } = useAppNavigation();
  const impressions = useStoryImpressions();
  // Comes after the hooks, which have to run on every render, with or without stories.
  if (!stories) return null;
  // `index` counts null entries too, as it is the position in the whole list.
  function open(story: Story, index: number) {
    logStoryCardClick({ story, index });
    navigate(SCREENS.STORIES, { startingIndex: index, componentId: order });
  }
  return (
    <View>
      <Header title="JUST FOR YOU" type="secondary" backColor="bgMain" shadowPadding={32} />
      <StyledCategoryList
        {...impressions}
        data={stories}
        keyExtractor={getKey}
        renderItem={({ item: story, index }) =>
          story && (
            <WrappedStoryCard
              title={story.name}
              image={story.imageSource}
              onPress={() => open(story, index)}
            />
          )
        }
      />
    </View>
  );
});
