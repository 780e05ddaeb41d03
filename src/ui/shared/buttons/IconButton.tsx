import { memo } from 'react';
import { View } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { Spinner } from '@/ui/design/controls/Spinner';
import { getMaxWordScale } from '@/ui/design/controls/titleScale';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import type { Theme } from '@/ui/design/theme/createTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE, Typography } from '@/ui/design/theme/Typography';

interface IconButtonProps {
  /** Caption, and accessibility name. */
  title?: string;
  /** Maximum number of lines of the caption. */
  numberOfLines?: number;
  /** Shows a spinner if there is neither an icon nor an image. */
  loading?: boolean;
  icon?: IconProps;
  image?: PictureSource;
  /** Whether the button is in a row of buttons. Its caption is then no wider than its column. */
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
  const lines = useLineLimit();
  const wordGrowth = getMaxWordScale(title ?? '', typography.body.regular.fontSize, getCaptionWidth(spacing));

  const renderContent = () => {
    if (icon) return <Icon size={ICON_SIZE} {...icon} />;
    if (image) {
      return <AnimatedImage source={image} resizeMode="contain" hasBrightness={true} style={styles.image} />;
    }
    return loading ? <Spinner color={colors.surfaceNeutral} /> : null;
  };

  return (
    <PressableBox onPress={onPress} style={styles.button}>
      <View style={styles.well}>{renderContent()}</View>
      {title ? (
        <Typography
          variant="body1"
          color="text"
          textAlign="center"
          numberOfLines={lines(numberOfLines || 2)}
          maxFontSizeMultiplier={isInRow ? MAX_TEXT_SCALE : Math.min(wordGrowth, MAX_TEXT_SCALE)}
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
  // Set only a maximum width. Four buttons in a row are wider than a narrow phone, so they shrink there.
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
  // Outside of a row, the caption may be wider than the button, so that long words fit.
  caption: isInRow
    ? { width: '100%' }
    : { width: getCaptionWidth(spacing), maxWidth: getCaptionWidth(spacing) },
  image: { width: ICON_SIZE, height: ICON_SIZE },
}));
