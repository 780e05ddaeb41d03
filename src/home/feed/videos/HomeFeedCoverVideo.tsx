/*
 * Draws a colored box in the size of the cover and mounts the player inside it only when
 * `isWaiting` is false. While the player's code loads, `Suspense` has no fallback, so just the box
 * is visible.
 */
import { memo, Suspense } from 'react';
import { View } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { type CoverVideoProps, useCoverSize } from '@/ui/shared/video/CoverVideo';
import { LegacyVideo } from '@/ui/shared/video/lazyVideos';

/** Video in a row of the feed. Its space is reserved before it loads. */
export const HomeFeedCoverVideo = memo(function HomeFeedCoverVideo({
  coverVideo,
  coverImage,
  poster,
  paused,
  muted,
  isWaiting,
  variant,
  onLoad,
}: CoverVideoProps) {
  const { colors } = useTheme();
  // Box and player share this size, so the row keeps its height when the player appears.
  const size = useCoverSize(variant);
  return (
    <View style={{ ...size, backgroundColor: colors.bgContent }}>
      {!isWaiting && (
        <Suspense>
          <LegacyVideo
            {...size}
            {...{ coverImage, poster, paused, muted, onLoad }}
            source={coverVideo}
            hasMediaControls={false}
          />
        </Suspense>
      )}
    </View>
  );
});
