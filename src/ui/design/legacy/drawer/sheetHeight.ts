import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

export type DrawerSizeTypes = 'small' | 'medium' | 'large';

/** Height of each drawer size, as a fraction of the screen's height. */
const parts: Readonly<Record<DrawerSizeTypes, number>> = { small: 0.35, medium: 0.6, large: 0.9 };

/**
 * Returns the minimum height of a drawer and, with `overflowSize`, its maximum height. Both grow with the phone's text
 * size.
 */
export function useDrawerHeights(size: DrawerSizeTypes, overflowSize?: DrawerSizeTypes) {
  const { dimensions, safeAreaInsets } = useTheme();
  const growth = useTextScale();
  const available = dimensions.deviceHeight - safeAreaInsets.top;
  // Use at least 1, because the sheet can't handle 0. In a browser, the page has no height while it is hidden.
  const heightOf = (name: DrawerSizeTypes) =>
    Math.max(1, Math.round(Math.min(dimensions.deviceHeight * parts[name] * growth, available)));
  return { drawerHeight: heightOf(size), overflowHeight: overflowSize && heightOf(overflowSize) };
}

interface Heights {
  /** Height of all parts of the sheet together. */
  content: number;
  drawerHeight: number;
  overflowHeight?: number;
}

/** Returns the height of a sheet, and whether its content scrolls. */
export function getSheetHeight({ content, drawerHeight, overflowHeight }: Heights) {
  'worklet';
  if (content < drawerHeight) return { height: drawerHeight, isScrolling: false };
  const limit = overflowHeight || drawerHeight;
  return content < limit ? { height: content, isScrolling: false } : { height: limit, isScrolling: true };
}
