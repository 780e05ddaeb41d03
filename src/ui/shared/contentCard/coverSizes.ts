import type { Theme } from '@/ui/design/theme/createTheme';
import { getCardScreenSize } from '@/ui/design/tokens/cardScreen';

export type CardSize = 'small' | 'medium' | 'large' | 'xLarge';

interface Sized {
  size?: CardSize;
  /** The current theme. Needed if the window may have become narrower since the app was started. */
  theme?: Theme;
}

export const getCoverWidth = ({ size, theme }: Sized): number =>
  getCardScreenSize(theme).w(size === 'xLarge' ? 343 : 327);

/** Returns the width of a cover card's picture divided by its height. */
export function getCoverAspectRatio({ size, theme }: Sized): number {
  if (size === 'xLarge') return 1.78;
  return getCardScreenSize(theme).isTablet && size !== 'medium' ? 2.1 : 1.7;
}
