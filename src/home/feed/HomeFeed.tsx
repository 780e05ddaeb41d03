import { useScrollToTop } from '@react-navigation/native';
import { memo, Suspense, useCallback, useMemo, useRef, useState } from 'react';
import { type FlatList, type ListRenderItem, Platform, View } from 'react-native';
import type { HomeFeedComponent } from '@/cloud/graphql/documents/homeFeedTypes';
import { useTranslation } from '@/i18n/useTranslation';
import { PageError } from '@/ui/design/controls/PageError';
import { LoadFailure } from '@/ui/shared/fetch/LoadFailure';
import { NextPageLoader, type NextPageLoaderProps } from '@/ui/shared/lists/NextPageLoader';
import { RefreshControlLoader } from '@/ui/shared/lists/RefreshControlLoader';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { FullScreenVideo } from '@/ui/shared/video/lazyVideos';
import { FeedComponent, type FeedComponentProps } from './FeedComponent';
import { logFeedComponentImpression } from './feedAnalytics';
import { HomeLoader } from './HomeLoader';
import type { OpenedVideo } from './openedVideo';
import { useHomeFeed } from './useHomeFeed';
import { useReviewPrompt } from './useReviewPrompt';
import { VideoFlatList, type ViewabilityReport } from './videos/VideoFlatList';

interface Item {
  component: HomeFeedComponent;
  isFollowedByTrailer: boolean;
}

const toItem = (component: HomeFeedComponent, index: number, all: HomeFeedComponent[]): Item => ({
  component,
  isFollowedByTrailer: all[index + 1]?.__typename === 'TrailerComponent',
});

const keyOf = ({ component }: Item) => String(component.order);

function getVideoId({ component }: Item): string | null | undefined {
  if (component.__typename === 'KitchenInsightComponent') return component.kitchen_insight?.recipe_id;
  return component.__typename === 'TrailerComponent' ? component.recipe?.recipe_id : undefined;
}

/** List of the feed's components, which the cloud has chosen for the user. */
export const HomeFeed = memo(function HomeFeed() {
  const { t } = useTranslation('common', { keyPrefix: 'error' });
  const feed = useHomeFeed();
  const { components, failure, isLoading, nextPage, refresh } = feed;
  useReviewPrompt(feed.networkStatus);
  const items = useMemo(() => components.map(toItem), [components]);

  const [muted, setMuted] = useState(true);
  const onMute = useCallback(() => setMuted((isMuted) => !isMuted), []);
  const [video, setVideo] = useState<OpenedVideo>();

  const list = useRef<FlatList<Item>>(null);
  useScrollToTop(list);
  const logImpressions = useLoggedPlaces();
  const rest = useStableCallback((report: ViewabilityReport) => {
    logImpressions(report);
    // When scrolling stops, load a failed page again. The list itself reports its end only once.
    if (nextPage.hasFailed) nextPage.load();
  });

  const rowProps = useMemo(() => ({ muted, onMute, openVideo: setVideo }), [muted, onMute]);
  const renderItem: ListRenderItem<Item> = useCallback(
    ({ item }) => <FeedComponentWrapper {...item} {...rowProps} />,
    [rowProps],
  );
  return (
    <>
      {isLoading && !failure ? (
        <HomeLoader />
      ) : (
        <VideoFlatList
          // This key creates a new list when the first rows arrive. A list that was empty before wouldn't report that
          // its end is reached.
          key={items.length === 0 ? 'empty' : 'feed'}
          ref={list}
          data={items}
          keyExtractor={keyOf}
          renderItem={renderItem}
          videoIdExtractor={getVideoId}
          onScrollPause={rest}
          // Ignore the end of the list after a failure. The error message changes the list's height, so the list would
          // report its end again.
          onEndReached={nextPage.hasFailed ? undefined : nextPage.load}
          onEndReachedThreshold={5}
          refreshControl={<RefreshControlLoader refreshing={false} onRefresh={refresh} />}
          ListEmptyComponent={
            failure ? (
              <LoadFailure {...failure} text={t('pageFailed')} />
            ) : (
              <PageError text={t('pageFailed')} />
            )
          }
          ListFooterComponent={<Footer {...nextPage} />}
          contentContainerStyle={contentStyle}
          {...smallSteps}
        />
      )}
      <Suspense>
        <FullScreenVideo isOpen={Boolean(video)} {...video} onClose={() => setVideo(undefined)} />
      </Suspense>
    </>
  );
});

const FeedComponentWrapper = memo(function FeedComponentWrapper({
  isFollowedByTrailer,
  ...row
}: Item & FeedComponentProps) {
  return (
    <View style={{ paddingBottom: isFollowedByTrailer ? 40 : 48 }}>
      <FeedComponent {...row} />
    </View>
  );
});

const FOOTER_HEIGHT = 20;

/** Has a fixed minimum height, so that the list doesn't jump when a page arrives. */
const Footer = (nextPage: NextPageLoaderProps) => (
  <View style={{ minHeight: FOOTER_HEIGHT }}>
    <NextPageLoader {...nextPage} />
  </View>
);

/** Returns a function that logs each row the first time it is visible. */
function useLoggedPlaces() {
  const logged = useRef(new Set<number>());
  return useCallback(({ viewableItems }: ViewabilityReport) => {
    for (const { item, index, isViewable } of viewableItems) {
      if (!isViewable || index === null || index === undefined || logged.current.has(index)) continue;
      logged.current.add(index);
      logFeedComponentImpression((item as Item).component, index);
    }
  }, []);
}

/** Rows are large: render one per batch, and only a few outside the visible area. */
const smallSteps = { initialNumToRender: 4, maxToRenderPerBatch: 1, windowSize: 5 };

/** Don't use a flex container in browsers: it would measure all rows again whenever one changes. */
const inBrowsers = Platform.OS === 'web' && ({ display: 'block' } as object);
const contentStyle = [{ paddingBottom: 200 }, inBrowsers];
