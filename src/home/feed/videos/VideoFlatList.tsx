import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { FlatList, type FlatListProps, type ListViewToken, View } from 'react-native';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useEarlySight } from '@/ui/shared/lists/useEarlySight';
import { useRowsAhead } from '@/ui/shared/lists/useRowsAhead';
import { useScrollMonitor } from '@/ui/shared/lists/useScrollMonitor';
import { useStable } from '@/ui/shared/useStable';
import { LoadingQueue } from '@/ui/shared/video/loadingQueue';
import { chooseVideos } from './chooseVideos';
import { VideoFlatListProvider, WantedVideosContext } from './videoListContext';

/** Which rows can be seen. */
export interface ViewabilityReport {
  viewableItems: ListViewToken[];
  changed: ListViewToken[];
}

interface VideoFlatListProps<Item> extends FlatListProps<Item> {
  ref?: Ref<FlatList<Item>>;
  /** Gives the id of the video that a row plays by itself, if it does. */
  videoIdExtractor: (item: Item) => string | null | undefined;
  /** Called whenever the list stands still, with what can be seen. */
  onScrollPause?: (report: ViewabilityReport) => void;
}

/** So much of a row must be seen. */
const viewabilityConfig = { itemVisiblePercentThreshold: 90 };

/** A list in which one video plays at a time: the lowest that is in sight, chosen anew when the list comes to rest. */
export function VideoFlatList<Item>({
  videoIdExtractor,
  onScrollPause,
  onScroll,
  onLayout,
  initialNumToRender = 10,
  ref,
  ...list
}: VideoFlatListProps<Item>) {
  const sight = useEarlySight<Item>();
  useImperativeHandle(ref, () => sight.ref.current as FlatList<Item>);
  const { scrolling, scrollHandlers } = useScrollMonitor();
  const report = useRef<ViewabilityReport>({ viewableItems: [], changed: [] });
  const [videos, setVideos] = useState(() => chooseVideos([], []));
  const { data } = list;
  const rows = useRowsAhead({
    first: initialNumToRender,
    count: data?.length ?? 0,
    isMoving: scrolling,
    getLowest: () => report.current.viewableItems.at(-1)?.index ?? 0,
  });

  const choose = useStable(() => {
    const places = report.current.viewableItems.flatMap(({ index }) => index ?? []);
    // Where nothing is whole in sight, what has loaded stays.
    const { inSight, wanted } = chooseVideos(Array.from(data ?? [], videoIdExtractor), places);
    const next = { inSight, wanted: places.length > 0 ? wanted : videos.wanted };
    if (!isDeepEqual(next, videos)) setVideos(next);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a row may have come to show another video
  useEffect(() => {
    if (!scrolling) choose();
  }, [scrolling, choose, data, videoIdExtractor]);
  useEffect(() => {
    if (!scrolling) onScrollPause?.(report.current);
  }, [scrolling, onScrollPause]);

  const follow = useStable((next: ViewabilityReport) => {
    report.current = next;
    if (scrolling) return;
    onScrollPause?.(next);
    choose();
  });
  const tellScroll = useStable<Parameters<NonNullable<typeof onScroll>>>((event) => {
    scrollHandlers.onScroll?.(event);
    onScroll?.(event);
  });
  // The same each time: the list draws itself anew for every change.
  const measure = useStable<Parameters<NonNullable<typeof onLayout>>>((event) => {
    sight.onLayout();
    onLayout?.(event);
  });
  return (
    <VideoFlatListProvider value={videos.inSight}>
      <WantedVideosContext.Provider value={videos.wanted}>
        <LoadingQueue>
          <View style={{ flex: 1 }}>
            <FlatList
              {...list}
              {...scrollHandlers}
              ref={sight.ref}
              initialNumToRender={rows}
              onLayout={measure}
              onScroll={tellScroll}
              viewabilityConfig={viewabilityConfig}
              onViewableItemsChanged={follow}
            />
          </View>
        </LoadingQueue>
      </WantedVideosContext.Provider>
    </VideoFlatListProvider>
  );
}
