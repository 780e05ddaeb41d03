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
  /** Tints the picture with a colour of the theme; `tintColor` takes any colour. */
  color?: ColorName;
}

/** A picture of the app or of the network, kept in the image cache. */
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
      // Of a picture without a text, browsers' screen readers read out the name of its file.
      accessibilityLabel=""
      {...rest}
    />
  );
}
