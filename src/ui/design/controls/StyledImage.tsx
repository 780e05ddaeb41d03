import type { ImageContentFit, ImageProps } from 'expo-image';
import { CachedImage } from '@/ui/design/controls/CachedImage';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { ColorName } from '@/ui/design/tokens/colors';

const contentFits = {
  contain: 'contain',
  cover: 'cover',
  stretch: 'fill',
  center: 'none',
} as const satisfies Record<string, ImageContentFit>;

export interface StyledImageProps extends Omit<ImageProps, 'resizeMode'> {
  width?: number;
  height?: number;
  resizeMode?: keyof typeof contentFits;
  /** Tints the picture with a colour of the theme. For any other colour use `tintColor`. */
  color?: ColorName;
}

/** One of the app's pictures or a remote one, kept in the image cache. */
export function StyledImage({
  width,
  height,
  resizeMode = 'cover',
  color,
  tintColor,
  style,
  ...rest
}: StyledImageProps) {
  const { colors } = useTheme();
  return (
    <CachedImage
      contentFit={contentFits[resizeMode]}
      tintColor={tintColor ?? (color && colors[color])}
      style={[{ width, height }, style]}
      // Set an empty label by default. Without a label, screen readers in browsers read out the file name.
      accessibilityLabel=""
      {...rest}
    />
  );
}
