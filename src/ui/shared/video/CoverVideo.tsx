import { useIsFocused } from '@react-navigation/native';
import type { ImageSource } from 'expo-image';
import { memo, Suspense, useEffect, useRef, useState } from 'react';
import { View, type ViewInstance } from 'react-native';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { watchVisibility } from '@/ui/shared/watchVisibility';
import type { VideoAddress } from './getCachedVideoSource';
import { LegacyVideo } from './lazyVideos';
import type { VideoLoad } from './onVideoLoad';
import { getDurationPlayed } from './useVideoAnalytics';

export interface CoverVideoProps {
  coverVideo: VideoAddress;
  coverImage?: ImageSource;
  /** Web address of a picture that is shown before the video. Takes precedence over `coverImage`. */
  poster?: string;
  paused?: boolean;
  muted: boolean;
  /** Whether the video must wait, so that others load first. */
  isWaiting?: boolean;
  variant?: 'default' | 'teaser';
  /**
   * Whether the surrounding list is scrolling. A video that is already playing continues then, but no other one starts.
   */
  scrolling?: boolean;
  /** Called each time the whole video has become visible. */
  onVisible?: () => void;
  onLoad?: (load: VideoLoad) => void;
  /** Called after each playback, with times in seconds. */
  afterPlay?: (play: { duration: number; durationPlayed: number }) => void;
}

/** Width of the video divided by its height. */
const ratios = { default: 1.802, teaser: 1.123 };

export function useCoverSize(variant: CoverVideoProps['variant'] = 'default') {
  const { width } = getCardScreenSize(useTheme());
  return { width, height: width / ratios[variant] };
}

/** A video at the top of a card that plays while all of it is visible. */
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
  const [isInWindow, setInWindow] = useState(false);
  const isVisible = useIsFocused() && isInWindow;
  const isMotionReduced = useReduceMotion();
  const [isPaused, setPaused] = useState(isPausedAtFirst);
  if (!scrolling && isPaused === isVisible) setPaused(!isVisible);

  useEffect(() => (view.current ? watchVisibility(view.current, setInWindow, true) : undefined), []);
  const reportVisible = useStableCallback(() => onVisible?.());
  useEffect(() => {
    if (isVisible) reportVisible();
  }, [isVisible, reportVisible]);

  const duration = useRef(0);
  const reportPlay = useStableCallback((startTime: number) =>
    afterPlay?.({ duration: duration.current, durationPlayed: getDurationPlayed(startTime) }),
  );
  const isPlaying = !isPaused && !isMotionReduced && isVisible;
  useEffect(() => {
    if (!isPlaying) return;
    const startTime = Date.now();
    return () => reportPlay(startTime);
  }, [isPlaying, reportPlay]);

  const size = useCoverSize(variant);
  const previewImage = poster ? { uri: poster } : coverImage;
  return (
    <View ref={view} collapsable={false} style={size}>
      <Suspense fallback={previewImage && <StyledImage source={previewImage} {...size} />}>
        <LegacyVideo
          {...size}
          source={coverVideo}
          coverImage={previewImage}
          paused={isPaused || isMotionReduced}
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
