import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { FlatList, type FlatListProps, type ListViewToken, View } from 'react-native';
import { isDeepEqual } from '@/base/isDeepEqual';
import { useImmediateViewability } from '@/ui/shared/lists/useImmediateViewability';
import { useMountedRowCount } from '@/ui/shared/lists/useMountedRowCount';
import { useScrollMonitor } from '@/ui/shared/lists/useScrollMonitor';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { VideoLoadingQueue } from '@/ui/shared/video/videoLoadingQueue';
import { chooseVideos } from './chooseVideos';
import { VideoFlatListProvider, VideosToLoadContext } from './videoListContext';

/** The visible rows, and the rows that have appeared or disappeared since the last report. */
export interface ViewabilityReport {
  viewableItems: ListViewToken[];
  changed: ListViewToken[];
}

interface VideoFlatListProps<Item> extends FlatListProps<Item> {
  ref?: Ref<FlatList<Item>>;
  /** Returns the id of the video that plays automatically in a row, if there is one. */
  videoIdExtractor: (item: Item) => string | null | undefined;
  /** Called with the visible rows when scrolling ends, or when they change without scrolling. */
  onScrollPause?: (report: ViewabilityReport) => void;
}

const viewabilityConfig = { itemVisiblePercentThreshold: 90 };

/** List in which one video plays at a time: the lowest visible one. It is chosen again whenever scrolling ends. */
export function VideoFlatList<Item>({
  videoIdExtractor,
  onScrollPause,
  onScroll,
  onLayout,
  initialNumToRender = 10,
  ref,
  ...list
}: VideoFlatListProps<Item>) {
  const sight = useImmediateViewability<Item>();
  useImperativeHandle(ref, () => sight.ref.current as FlatList<Item>);
  const { scrolling, scrollHandlers } = useScrollMonitor();
  const report = useRef<ViewabilityReport>({ viewableItems: [], changed: [] });
  const [videos, setVideos] = useState(() => chooseVideos([], []));
  const { data } = list;
  const rows = useMountedRowCount({
    first: initialNumToRender,
    count: data?.length ?? 0,
    isMoving: scrolling,
    getLowest: () => report.current.viewableItems.at(-1)?.index ?? 0,
  });

  const choose = useStableCallback(() => {
    const places = report.current.viewableItems.flatMap(({ index }) => index ?? []);
    // While no row is fully visible, keep the previous choice of videos to load.
    const { inSight, wanted } = chooseVideos(Array.from(data ?? [], videoIdExtractor), places);
    const next = { inSight, wanted: places.length > 0 ? wanted : videos.wanted };
    if (!isDeepEqual(next, videos)) setVideos(next);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: with new data, a visible row may show another video
  useEffect(() => {
    if (!scrolling) choose();
  }, [scrolling, choose, data, videoIdExtractor]);
  useEffect(() => {
    if (!scrolling) onScrollPause?.(report.current);
  }, [scrolling, onScrollPause]);

  const follow = useStableCallback((next: ViewabilityReport) => {
    report.current = next;
    if (scrolling) return;
    onScrollPause?.(next);
    choose();
  });
  const handleScroll = useStableCallback<Parameters<NonNullable<typeof onScroll>>>((event) => {
    scrollHandlers.onScroll?.(event);
    onScroll?.(event);
  });
  // The list needs the same function in every render, because a new one makes the list render again.
  const measure = useStableCallback<Parameters<NonNullable<typeof onLayout>>>((event) => {
    sight.onLayout();
    onLayout?.(event);
  });
  return (
    <VideoFlatListProvider value={videos.inSight}>
      <VideosToLoadContext.Provider value={videos.wanted}>
        <VideoLoadingQueue>
          <View style={{ flex: 1 }}>
            <FlatList
              {...list}
              {...scrollHandlers}
              ref={sight.ref}
              initialNumToRender={rows}
              onLayout={measure}
              onScroll={handleScroll}
              viewabilityConfig={viewabilityConfig}
              onViewableItemsChanged={follow}
            />
          </View>
        </VideoLoadingQueue>
      </VideosToLoadContext.Provider>
    </VideoFlatListProvider>
  );
}
