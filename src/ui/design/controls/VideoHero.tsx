import { useVideoPlayer } from 'expo-video';
import { memo, useEffect, useMemo } from 'react';
import { View } from 'react-native';
import Video from '@/ui/design/controls/video/Video';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

/** The drawer is still opening before. */
const START_DELAY_MS = 500;
const HEIGHT = 200;

interface VideoHeroProps {
  /** The video's address. */
  videoSource: string;
}

/** A short silent video at the head of a drawer. It brings the video library: load it when it is first shown. */
export default memo(function VideoHero({ videoSource }: VideoHeroProps) {
  const { dimensions, spacing } = useTheme();
  const styles = useStyles();
  const player = useVideoPlayer(useMemo(() => ({ uri: videoSource, useCaching: true }), [videoSource]));

  // biome-ignore lint/correctness/useExhaustiveDependencies: the player stays when it gets another video
  useEffect(() => {
    player.pause();
    player.muted = true;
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
