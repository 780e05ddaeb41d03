import { useWindowDimensions } from 'react-native';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { MAX_GROWTH } from '@/ui/design/theme/Typography';
import { getTitleGrowth } from './titleGrowth';

/** The limit for the text of a large title. `beside` is the width of what follows it in its line. */
export function useTitleGrowth(
  title: string,
  variant: 'largeTitle' | 'largeNumber' | 'title1' = 'largeTitle',
  beside = 0,
): number {
  const { fontSize } = useTheme().typography[variant].bold;
  return Math.min(getTitleGrowth(title, fontSize, useWindowDimensions().width - beside), MAX_GROWTH);
}
