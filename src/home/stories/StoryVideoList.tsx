import { memo, type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getBackoffDelay } from '@/base/backoff';
import { useAppSelector } from '@/state/access/hooks';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useStable } from '@/ui/shared/useStable';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import { useLoadingTurn } from '@/ui/shared/video/loadingQueue';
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
  /** The story is the one on the screen. */
  active: boolean;
  /** The story is beside the one on the screen, and its film should be there when it comes. */
  loadVideos: boolean;
  onIndexChange?: (index: number) => void;
  onProgress: StoryVideoProps['onProgress'];
  /** Somebody, or the last film, wants to go on from the last segment. */
  onComplete?: () => void;
}

/** The films of a story, of which one is on the screen. */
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
  const tellIndex = useStable((next: number) => onIndexChange?.(next));
  // In the layout phase, so that the page never shows another segment's name.
  useLayoutEffect(() => tellIndex(index), [index, tellIndex]);

  const next = useStable(() => (index < data.length - 1 ? setChosen(index + 1) : onComplete?.()));
  const previous = useStable(() => (index > 0 ? setChosen(index - 1) : current.current?.restart()));
  useImperativeHandle(ref, () => ({ next, previous }), [next, previous]);

  return data.map((recipe, place) => {
    const isShown = place === index;
    const isCurrent = isShown && active;
    const getPriority = () => {
      if (isCurrent) return 1;
      // Those that come next load before those that were seen.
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
  /** 1 for the film on the screen; without a number there is none. */
  priority: number | undefined;
};

const MAX_RETRY_MS = 8000;

/** The films of the viewer load one after another. One that fails is tried again while somebody waits for it. */
function QueuedVideo({ priority, source: latest, ...video }: QueuedVideoProps) {
  const { isOnTurn, tellLoaded } = useLoadingTurn(priority);
  // Another connection means another size, which is for the next films: this one would begin anew.
  const [source, setSource] = useState(latest);
  if (!isOnTurn && source.uri !== latest.uri) setSource(latest);
  const isOnline = useAppSelector(isInternetReachableSelector) === true;
  const [attempt, setAttempt] = useState({ number: 0, hasFailed: false });
  const { isCurrent } = video;
  useEffect(() => {
    if (!attempt.hasFailed || !isOnline || !isCurrent) return;
    const retry = () => setAttempt({ number: attempt.number + 1, hasFailed: false });
    const timer = setTimeout(retry, getBackoffDelay({ attempt: attempt.number, maxDelay: MAX_RETRY_MS }));
    return () => clearTimeout(timer);
  }, [attempt, isOnline, isCurrent]);

  if (!isOnTurn) return null;
  return (
    <StoryVideo
      key={attempt.number}
      source={source}
      {...video}
      onLoad={tellLoaded}
      onFail={() => {
        tellLoaded();
        setAttempt((last) => ({ ...last, hasFailed: true }));
      }}
    />
  );
}

const styles = StyleSheet.create({
  fill: { position: 'absolute', width: '100%', height: '100%' },
  unseen: { opacity: 0 },
});
