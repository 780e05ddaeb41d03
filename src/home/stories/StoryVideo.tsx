import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { FilledVideo } from '@/home/FilledVideo';
import { Spinner } from '@/ui/design/controls/Spinner';
import { useStable } from '@/ui/shared/useStable';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import type { VideoLoad } from '@/ui/shared/video/onVideoLoad';
import { useLegacyVideoPlayer } from '@/ui/shared/video/useLegacyVideoPlayer';

/** In seconds. */
export const PROGRESS_INTERVAL = 0.25;

export interface VideoProgress {
  /** In seconds. */
  currentTime: number;
  /** How much of it there is, in seconds. */
  seekableDuration: number;
}

export interface StoryVideoHandle {
  restart: () => void;
}

export interface StoryVideoProps {
  ref?: Ref<StoryVideoHandle>;
  source: VideoAddress;
  /** The one on the screen. The others wait at their beginning. */
  isCurrent: boolean;
  paused: boolean;
  muted: boolean;
  onLoad: (load: VideoLoad) => void;
  /** It can't be loaded, or no further. */
  onFail: () => void;
  onProgress: (progress: VideoProgress) => void;
  onEnd: () => void;
}

/** One film of a story, as large as its place. */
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

  // Phones may still tell of a film that somebody has left.
  const tellProgress = useStable((progress: VideoProgress) => isCurrent && onProgress(progress));
  const tellEnd = useStable(() => isCurrent && isLoaded.current && onEnd());
  const tellFailure = useStable(onFail);
  // In the layout phase: later the player is gone.
  useLayoutEffect(() => {
    const subscriptions = [
      player.addListener('timeUpdate', ({ currentTime }) =>
        tellProgress({ currentTime, seekableDuration: player.duration }),
      ),
      player.addListener('playToEnd', tellEnd),
      player.addListener('statusChange', ({ status }) => {
        setWaiting(status !== 'readyToPlay');
        if (status === 'error') tellFailure();
      }),
    ];
    return () => {
      for (const subscription of subscriptions) subscription.remove();
    };
  }, [player, tellProgress, tellEnd, tellFailure]);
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
        <Animated.View style={[styles.fill, styles.wait, late]}>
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

/** A film that is there soon shows no sign of waiting. */
const late = {
  animationName: { from: { opacity: 0 }, to: { opacity: 1 } },
  animationDuration: 300,
  animationDelay: 700,
  animationFillMode: 'both',
} as const;
