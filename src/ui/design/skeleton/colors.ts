/*
 * Picks the colours of placeholders from the theme and the flags, which decide between the light
 * and the dark branch. `getContentPrimaryColor` builds on the tones of `getThemeColor`.
 */
import type { Theme } from '@/ui/design/theme/createTheme';

export interface ColorFlags {
  isLight?: boolean;
  isDark?: boolean;
  isCalculator?: boolean;
}

type Themed = ColorFlags & { theme: Pick<Theme, 'colors'> };

/** Inverts a colour `#rrggbb`. */
const invert = (color: string) =>
  `#${(0xffffff - Number.parseInt(color.slice(1, 7), 16)).toString(16).padStart(6, '0')}`;

export function getThemeColor({ theme: { colors }, isLight }: Themed) {
  return isLight
    ? { primary: invert(colors.text), secondary: invert(colors.neutral), tertiary: '#ddd' }
    : { primary: colors.bgContent, secondary: colors.dropShadow, tertiary: '#333' };
}

export function getContentPrimaryColor(props: Themed): string {
  // Comes first, so a calculator ignores `isDark` unless `isLight` is set too.
  if (props.isCalculator && !props.isLight) return props.theme.colors.bgMain;
  const { primary, secondary } = getThemeColor(props);
  return props.isDark ? secondary : primary;
}
