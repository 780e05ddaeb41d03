import { useWindowDimensions } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_TEXT_SCALE } from '@/ui/design/theme/Typography';
import { getMaxTitleScale } from './titleScale';

/**
 * Returns how far a large title may be enlarged without breaking a word. `beside` is the width of other content in the
 * same line.
 */
export function useMaxTitleScale(
  title: string,
  variant: 'largeTitle' | 'largeNumber' | 'title1' = 'largeTitle',
  beside = 0,
): number {
  const { fontSize } = useTheme().typography[variant].bold;
  return Math.min(getMaxTitleScale(title, fontSize, useWindowDimensions().width - beside), MAX_TEXT_SCALE);
}
