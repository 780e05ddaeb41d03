/*
 * Draws a pressable card with a dimmed picture, a play icon over it and a title below. It knows
 * nothing of the video itself: the parent decides in `onPress` what opens.
 */
import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { Image } from '../Image';

interface Props {
  title: string;
  photo: ImageSource;
  onPress: () => void;
}

/** Preview picture that opens a video. */
export const VideoCard = memo(function VideoCard({ title, photo, onPress }: Props) {
  const styles = useStyles();
  // `lines` turns the wanted limit of two lines into the one passed to the title.
  const lines = useLineLimit();
  return (
    <PressableOpacity activeOpacity={PRESSED_OPACITY} onPress={onPress} style={styles.card}>
      <View>
        <Image source={photo} style={styles.picture} />
        <View style={styles.sign}>
          <DeprecatedIcon name="play" size={16} color="text" themeOverride={ThemeTypes.DARK} />
        </View>
      </View>
      <Typography variant="caption" color="text" numberOfLines={lines(2)}>
        {title}
      </Typography>
    </PressableOpacity>
  );
});

/**
 * Card and picture have the same width, so a long title wraps at the picture's edge. `sign` is
 * positioned absolutely and fills the inner view, which holds only the picture. The icon is
 * therefore centered on the picture, not on the card with its title.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  card: { width: 124, gap: spacing.s },
  picture: {
    width: 124,
    height: 80,
    borderRadius: 16,
    opacity: 0.8,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  sign: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
}));
