import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { FilledVideo } from '@/home/FilledVideo';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import type { VideoLoad } from '@/ui/shared/video/onVideoLoad';
import { useLegacyVideoPlayer } from '@/ui/shared/video/useLegacyVideoPlayer';

/** Seconds between two reports of a video's progress. */
export const PROGRESS_INTERVAL = 0.25;

export interface VideoProgress {
  /** Position in the video, in seconds. */
  currentTime: number;
  /** Length of the video, in seconds. */
  seekableDuration: number;
}

export interface StoryVideoHandle {
  restart: () => void;
}

export interface StoryVideoProps {
  ref?: Ref<StoryVideoHandle>;
  source: VideoAddress;
  /** Whether this video is on the screen. The others are paused at their beginning. */
  isCurrent: boolean;
  paused: boolean;
  muted: boolean;
  onLoad: (load: VideoLoad) => void;
  /** Called if the video can't be loaded completely. */
  onFail: () => void;
  onProgress: (progress: VideoProgress) => void;
  onEnd: () => void;
}

/** One video of a story, which fills its parent. */
export function StoryVideo({
  ref,
  source,
  isCurrent,
  paused,
  muted,
  onLoad,
  onFail,
  onProgress,
  onEnd,
}: StoryVideoProps) {
  const [isWaiting, setWaiting] = useState(true);
  const isLoaded = useRef(false);
  const player = useLegacyVideoPlayer({
    source,
    paused: paused || !isCurrent,
    muted,
    repeat: false,
    isWatched: isCurrent && !paused,
    onLoad(load) {
      isLoaded.current = true;
      onLoad(load);
    },
  });
  useImperativeHandle(ref, () => ({
    restart() {
      player.currentTime = 0;
    },
  }));
  useEffect(() => {
    if (!isCurrent) player.currentTime = 0;
  }, [player, isCurrent]);

  // Ignore events of a video that the user has left: phones may still report some.
  const handleProgress = useStableCallback((progress: VideoProgress) => isCurrent && onProgress(progress));
  const handleEnd = useStableCallback(() => isCurrent && isLoaded.current && onEnd());
  const handleFailure = useStableCallback(onFail);
  // A layout effect, because the player is already released when other effects are cleaned up.
  useLayoutEffect(() => {
    const subscriptions = [
      player.addListener('timeUpdate', ({ currentTime }) =>
        handleProgress({ currentTime, seekableDuration: player.duration }),
      ),
      player.addListener('playToEnd', handleEnd),
      player.addListener('statusChange', ({ status }) => {
        setWaiting(status !== 'readyToPlay');
        if (status === 'error') handleFailure();
      }),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, [player, handleProgress, handleEnd, handleFailure]);
  useLayoutEffect(() => {
    if (!isCurrent) return;
    player.timeUpdateEventInterval = PROGRESS_INTERVAL;
    return () => {
      player.timeUpdateEventInterval = 0;
    };
  }, [player, isCurrent]);

  return (
    <>
      <FilledVideo player={player} />
      {isCurrent && isWaiting && (
        <Animated.View style={[styles.fill, styles.wait, delayedFadeIn]}>
          <Spinner size="large" color="#fff" />
        </Animated.View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  fill: { position: 'absolute', width: '100%', height: '100%' },
  wait: { alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});

/** Delays the spinner, so that it doesn't flash up for a video that loads quickly. */
const delayedFadeIn = {
  animationName: { from: { opacity: 0 }, to: { opacity: 1 } },
  animationDuration: 300,
  animationDelay: 700,
  animationFillMode: 'both',
} as const;
