import { useVideoPlayer } from 'expo-video';
import { memo, useEffect, useMemo } from 'react';
import { View } from 'react-native';
import Video from '@/ui/design/controls/video/Video';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** Delay before the video starts, in ms. By then the drawer has opened. */
const START_DELAY_MS = 500;
const HEIGHT = 200;

interface VideoHeroProps {
  videoSource: string;
}

/** A short silent video at the top of a drawer. Load this file lazily, because it needs the video library. */
export default memo(function VideoHero({ videoSource }: VideoHeroProps) {
  const { dimensions, spacing } = useTheme();
  const styles = useStyles();
  const player = useVideoPlayer(useMemo(() => ({ uri: videoSource, useCaching: true }), [videoSource]));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the player is reused for another video
  useEffect(() => {
    player.pause();
    player.muted = true;
    player.keepScreenOnWhilePlaying = false;
    const timer = setTimeout(() => player.play(), START_DELAY_MS);
    return () => clearTimeout(timer);
  }, [player, videoSource]);

  return (
    <View style={styles.frame}>
      <Video player={player} width={dimensions.deviceWidth - 2 * spacing.sm} height={HEIGHT} />
    </View>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  frame: { borderRadius: spacing.sm, overflow: 'hidden' },
}));
