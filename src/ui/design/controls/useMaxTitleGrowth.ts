import { useWindowDimensions } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH } from '@/ui/design/theme/Typography';
import { getMaxTitleGrowth } from './titleGrowth';

/**
 * Returns how far a large title may be enlarged without breaking a word. `beside` is the width of other content in the
 * same line.
 */
export function useMaxTitleGrowth(
  title: string,
  variant: 'largeTitle' | 'largeNumber' | 'title1' = 'largeTitle',
  beside = 0,
): number {
  const { fontSize } = useTheme().typography[variant].bold;
  return Math.min(getMaxTitleGrowth(title, fontSize, useWindowDimensions().width - beside), MAX_GROWTH);
}
