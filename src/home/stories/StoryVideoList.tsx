import { memo, type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getBackoffDelay } from '@/base/backoff';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import { useVideoLoadingTurn } from '@/ui/shared/video/videoLoadingQueue';
import { StoryVideo, type StoryVideoHandle, type StoryVideoProps } from './StoryVideo';
import type { StoryRecipe } from './types';

export interface StoryVideoListHandle {
  next: () => void;
  previous: () => void;
}

interface Props {
  ref?: Ref<StoryVideoListHandle>;
  data: readonly StoryRecipe[];
  sourceExtractor: (recipe: StoryRecipe) => VideoAddress;
  keyExtractor: (recipe: StoryRecipe, index: number) => string;
  paused: boolean;
  muted: boolean;
  /** Whether the story is the one on the screen. */
  active: boolean;
  /** Whether the story is on the screen or next to it. Its current video is then loaded. */
  loadVideos: boolean;
  onIndexChange?: (index: number) => void;
  onProgress: StoryVideoProps['onProgress'];
  /** Called to continue after the last video: by the user, or when the video ends. */
  onComplete?: () => void;
}

export const StoryVideoList = memo(function StoryVideoList({
  ref,
  data,
  sourceExtractor,
  keyExtractor,
  paused,
  muted,
  active,
  loadVideos,
  onIndexChange,
  onProgress,
  onComplete,
}: Props) {
  const [chosen, setChosen] = useState(0);
  const index = Math.max(0, Math.min(chosen, data.length - 1));
  const current = useRef<StoryVideoHandle>(null);
  const notifyIndexChange = useStableCallback((next: number) => onIndexChange?.(next));
  // Use a layout effect, so that the page never shows the name of another recipe.
  useLayoutEffect(() => notifyIndexChange(index), [index, notifyIndexChange]);

  const next = useStableCallback(() => (index < data.length - 1 ? setChosen(index + 1) : onComplete?.()));
  const previous = useStableCallback(() => (index > 0 ? setChosen(index - 1) : current.current?.restart()));
  useImperativeHandle(ref, () => ({ next, previous }), [next, previous]);

  return data.map((recipe, place) => {
    const isShown = place === index;
    const isCurrent = isShown && active;
    const getPriority = () => {
      if (isCurrent) return 1;
      // Load the following videos before those that the user has already seen.
      if (active) return 2 + ((place - index + data.length) % data.length) / data.length;
      return isShown && loadVideos ? 3 : undefined;
    };
    return (
      <View
        key={keyExtractor(recipe, place)}
        aria-hidden={true}
        style={[styles.fill, !isShown && styles.unseen]}
      >
        {(isShown || place === index + 1) && (
          <StyledImage source={recipe.coverPhotoSource} style={styles.fill} />
        )}
        <QueuedVideo
          ref={isCurrent ? current : undefined}
          priority={getPriority()}
          source={sourceExtractor(recipe)}
          {...{ isCurrent, paused, muted, onProgress }}
          onEnd={next}
        />
      </View>
    );
  });
});

type QueuedVideoProps = Omit<StoryVideoProps, 'onLoad' | 'onFail'> & {
  /**
   * Loading order: 1 for the visible video, higher numbers for less urgent ones. Undefined if the video isn't needed.
   */
  priority: number | undefined;
};

const MAX_RETRY_MS = 8000;

/**
 * A video that waits until it may load, because the viewer loads one video at a time. A failed video is retried while
 * it is visible.
 */
function QueuedVideo({ priority, source: latest, ...video }: QueuedVideoProps) {
  const { canLoad, reportLoaded } = useVideoLoadingTurn(priority);
  // Another network changes the resolution, and so the video's web address. Keep the address of a video that has begun
  // to load, or it would restart.
  const [source, setSource] = useState(latest);
  if (!canLoad && source.uri !== latest.uri) setSource(latest);
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const [attempt, setAttempt] = useState({ number: 0, hasFailed: false });
  const { isCurrent } = video;
  useEffect(() => {
    if (!attempt.hasFailed || !isOnline || !isCurrent) return;
    const retry = () => setAttempt({ number: attempt.number + 1, hasFailed: false });
    const timer = setTimeout(retry, getBackoffDelay({ attempt: attempt.number, maxDelay: MAX_RETRY_MS }));
    return () => clearTimeout(timer);
  }, [attempt, isOnline, isCurrent]);

  if (!canLoad) return null;
  return (
    <StoryVideo
      key={attempt.number}
      source={source}
      {...video}
      onLoad={reportLoaded}
      onFail={() => {
        reportLoaded();
        setAttempt((last) => ({ ...last, hasFailed: true }));
      }}
    />
  );
}

const styles = StyleSheet.create({
  fill: { position: 'absolute', width: '100%', height: '100%' },
  unseen: { opacity: 0 },
});
