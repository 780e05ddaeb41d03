import { memo } from 'react';
import { View } from 'react-native';
import type { PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { type AvatarSize, getSize, useStyles } from './avatarStyles';

export interface AvatarProps {
  /** Picture that fills the avatar and replaces all other content. */
  image?: PictureSource;
  icon?: AnyIconName | PictureSource;
  /** Text that is shown if there is no icon. */
  text?: string;
  textVariant?: AnyTypographyVariant;
  subText?: string;
  subTextColor?: ColorName;
  size?: AvatarSize;
  variant?: 'contained' | 'outlined';
  backgroundColor?: ColorName;
  /** Colour of the icon, the text and the spinner. Also the default colour of the border. */
  color?: ColorName;
  borderColor?: ColorName;
  /** Whether the avatar has a thin border. */
  shadow?: boolean;
  rounded?: boolean;
  loading?: boolean;
  /** Whether a named icon is dimmed in the light theme. */
  brightness?: boolean;
  iconNoTint?: boolean;
  hasDot?: boolean;
  dotColor?: ColorName;
}

/**
 * Whether `icon` is the name of an icon. In browsers, the app's pictures are texts, too: their addresses, which contain
 * characters that no icon name has.
 */
export const isIconName = (icon: AvatarProps['icon']): icon is AnyIconName =>
  typeof icon === 'string' && !/[/:]/.test(icon);

/** Maximum enlargement of the text, as a factor. A larger text wouldn't fit into the avatar. */
const MAX_GROWTH = 1.3;

/** A round badge with a picture, an icon or a short text. */
export const Avatar = memo(function Avatar({
  image,
  icon,
  text,
  textVariant = 'buttonPrimary',
  subText,
  subTextColor = 'primary',
  size = 'medium',
  variant = 'contained',
  backgroundColor,
  color,
  borderColor,
  shadow = true,
  rounded = true,
  loading = false,
  brightness = false,
  iconNoTint = false,
  hasDot,
  dotColor,
}: AvatarProps) {
  const { colors } = useTheme();
  const styles = useStyles({ variant, size, shadow, rounded, color, backgroundColor, borderColor });
  if (image) {
    return (
      <View style={styles.frame}>
        <StyledImage source={image} style={styles.content} />
      </View>
    );
  }

  const renderContent = () => {
    if (loading) return <Spinner color={color && colors[color]} />;
    if (isIconName(icon)) {
      return (
        <DeprecatedIcon
          name={icon}
          size={getSize(size) / 2}
          color={color}
          brightness={brightness}
          hasDot={hasDot}
          dotColor={dotColor}
          noTint={iconNoTint}
        />
      );
    }
    if (icon) {
      const side = size === 'small' ? 24 : 32;
      return <ThemeImage source={icon} width={side} height={side} resizeMode="contain" color={color} />;
    }
    return text ? (
      <Typography
        variant={size === 'compact' ? 'overline' : textVariant}
        color={color}
        maxFontSizeMultiplier={MAX_GROWTH}
        style={styles.text}
      >
        {text}
      </Typography>
    ) : null;
  };

  return (
    <View style={styles.frame}>
      <View style={styles.content}>
        {renderContent()}
        {subText ? (
          <Typography
            variant="overline"
            color={subTextColor}
            maxFontSizeMultiplier={MAX_GROWTH}
            style={styles.subText}
          >
            {subText}
          </Typography>
        ) : null}
      </View>
    </View>
  );
});
