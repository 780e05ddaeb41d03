import { memo } from 'react';
import type { StyledImageProps } from '@/ui/design/controls/StyledImage';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';

/** A picture from the image cache that is dimmed in the light theme. */
export const ImageWithBrightness = memo(function ImageWithBrightness(props: StyledImageProps) {
  return <ThemeImage {...props} />;
});
