import { useIsFocused } from '@react-navigation/native';
import type { ImageSource } from 'expo-image';
import { memo, Suspense, useEffect, useRef, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreen } from '@/ui/design/tokens/cardScreen';
import { useStable } from '@/ui/shared/useStable';
import { watchSight } from '@/ui/shared/watchSight';
import type { VideoAddress } from './getCachedVideoSource';
import { LegacyVideo } from './lateVideos';
import type { VideoLoad } from './onVideoLoad';
import { getDurationPlayed } from './useVideoAnalytics';

export interface CoverVideoProps {
  coverVideo: VideoAddress;
  coverImage?: ImageSource;
  /** The address of a picture that is shown before the video; it counts before `coverImage`. */
  poster?: string;
  paused?: boolean;
  muted: boolean;
  /** It may not load yet, so that others come first. */
  isWaiting?: boolean;
  variant?: 'default' | 'teaser';
  /** The list around it moves. What plays then plays on. */
  scrolling?: boolean;
  /** Called each time all of the video has come into sight. */
  onVisible?: () => void;
  onLoad?: (load: VideoLoad) => void;
  /** Called at the end of each play, with seconds. */
  afterPlay?: (play: { duration: number; durationPlayed: number }) => void;
}

/** Width to height. */
const ratios = { default: 1.802, teaser: 1.123 };

export function useCoverSize(variant: CoverVideoProps['variant'] = 'default') {
  const { width } = getCardScreen(useTheme());
  return { width, height: width / ratios[variant] };
}

/** A silent film at the top of a card, which plays while all of it is in sight. */
export const CoverVideo = memo(function CoverVideo({
  coverVideo,
  coverImage,
  poster,
  paused: isPausedAtFirst = true,
  muted,
  variant,
  scrolling = false,
  onVisible,
  afterPlay,
}: CoverVideoProps) {
  const view = useRef<ViewInstance>(null);
  const [isInSight, setInSight] = useState(false);
  const isVisible = useIsFocused() && isInSight;
  const isStill = useReduceMotion();
  const [isPaused, setPaused] = useState(isPausedAtFirst);
  if (!scrolling && isPaused === isVisible) setPaused(!isVisible);

  useEffect(() => (view.current ? watchSight(view.current, setInSight, true) : undefined), []);
  const tellVisible = useStable(() => onVisible?.());
  useEffect(() => {
    if (isVisible) tellVisible();
  }, [isVisible, tellVisible]);

  const duration = useRef(0);
  const tellPlay = useStable((startTime: number) =>
    afterPlay?.({ duration: duration.current, durationPlayed: getDurationPlayed(startTime) }),
  );
  const isPlaying = !isPaused && !isStill && isVisible;
  useEffect(() => {
    if (!isPlaying) return;
    const startTime = Date.now();
    return () => tellPlay(startTime);
  }, [isPlaying, tellPlay]);

  const size = useCoverSize(variant);
  const still = poster ? { uri: poster } : coverImage;
  return (
    <View ref={view} collapsable={false} style={size}>
      <Suspense fallback={still && <StyledImage source={still} {...size} />}>
        <LegacyVideo
          {...size}
          source={coverVideo}
          coverImage={still}
          paused={isPaused || isStill}
          muted={muted}
          hasMediaControls={false}
          onLoad={(load) => {
            duration.current = Math.round(load.duration * 100) / 100;
          }}
        />
      </Suspense>
    </View>
  );
});
