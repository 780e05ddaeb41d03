import { memo } from 'react';
import { View } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { Spinner } from '@/ui/design/controls/Spinner';
import { getWordGrowth } from '@/ui/design/controls/titleGrowth';
import { useLines } from '@/ui/design/controls/useLines';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH, Typography } from '@/ui/design/theme/Typography';

interface IconButtonProps {
  /** The caption, which is also what a screen reader says. */
  title?: string;
  /** Of the caption. */
  numberOfLines?: number;
  /** Shows a spinner where there is neither icon nor image. */
  loading?: boolean;
  icon?: IconProps;
  image?: PictureSource;
  /** Stands in a frame of its own beside others. The caption then stays clear of theirs. */
  isInRow?: boolean;
  onPress?: () => void;
}

const SIZE = 72;
const ICON_SIZE = 24;

const getCaptionWidth = ({ s }: Theme['spacing']) => SIZE + 2 * s;

/** A round button with a caption under it. */
export const IconButton = memo(function IconButton({
  title,
  numberOfLines,
  loading = false,
  icon,
  image,
  isInRow = false,
  onPress,
}: IconButtonProps) {
  const { colors, spacing, typography } = useTheme();
  const styles = useStyles({ isInRow });
  const lines = useLines();
  const wordGrowth = getWordGrowth(title ?? '', typography.body.regular.fontSize, getCaptionWidth(spacing));

  const drawContent = () => {
    if (icon) return <Icon size={ICON_SIZE} {...icon} />;
    if (image) {
      return <AnimatedImage source={image} resizeMode="contain" hasBrightness={true} style={styles.image} />;
    }
    return loading ? <Spinner color={colors.surfaceNeutral} /> : null;
  };

  return (
    <PressableBox onPress={onPress} style={styles.button}>
      <View style={styles.well}>{drawContent()}</View>
      {title ? (
        <Typography
          variant="body1"
          color="text"
          textAlign="center"
          numberOfLines={lines(numberOfLines || 2)}
          maxFontSizeMultiplier={isInRow ? MAX_GROWTH : Math.min(wordGrowth, MAX_GROWTH)}
          style={styles.caption}
        >
          {title}
        </Typography>
      ) : null}
    </PressableBox>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { isInRow }: { isInRow: boolean }) => ({
  button: { ...(isInRow ? { width: '100%' } : { width: SIZE }), alignItems: 'center', gap: spacing.s },
  // Four in a row are wider than a narrow phone, and shrink there.
  well: {
    width: '100%',
    maxWidth: SIZE,
    aspectRatio: 1,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.surfacePrimaryCard,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  // Longer words than the button is wide reach into the space beside it.
  caption: isInRow
    ? { width: '100%' }
    : { width: getCaptionWidth(spacing), maxWidth: getCaptionWidth(spacing) },
  image: { width: ICON_SIZE, height: ICON_SIZE },
}));
