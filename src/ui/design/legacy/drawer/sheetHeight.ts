import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export type DrawerSizeTypes = 'small' | 'medium' | 'large';

/** Parts of the screen. */
const parts: Readonly<Record<DrawerSizeTypes, number>> = { small: 0.35, medium: 0.6, large: 0.9 };

/** The least height of a drawer, and the greatest where an overflow size is given. Both grow with the phone's text size. */
export function useDrawerHeights(size: DrawerSizeTypes, overflowSize?: DrawerSizeTypes) {
  const { dimensions, safeAreaInsets } = useTheme();
  const growth = useTextGrowth();
  const available = dimensions.deviceHeight - safeAreaInsets.top;
  // A browser's hidden page has no height, and the sheet fails on 0.
  const heightOf = (name: DrawerSizeTypes) =>
    Math.max(1, Math.round(Math.min(dimensions.deviceHeight * parts[name] * growth, available)));
  return { drawerHeight: heightOf(size), overflowHeight: overflowSize && heightOf(overflowSize) };
}

interface Heights {
  /** Of everything in the sheet. */
  content: number;
  drawerHeight: number;
  overflowHeight?: number;
}

/** How high a sheet is, and whether its content scrolls. */
export function getSheetHeight({ content, drawerHeight, overflowHeight }: Heights) {
  'worklet';
  if (content < drawerHeight) return { height: drawerHeight, isScrolling: false };
  const limit = overflowHeight || drawerHeight;
  return content < limit ? { height: content, isScrolling: false } : { height: limit, isScrolling: true };
}
