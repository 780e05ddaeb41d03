import { createTheme, type Theme } from '@/ui/design/theme/createTheme';
import { type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';
import { deviceInfo, dimensions } from '@/ui/design/tokens/startupScreen';

const createStaticTheme = (themeType: ThemeType): Theme =>
  createTheme({
    themeType,
    deviceInfo,
    dimensions,
    safeAreaInsets: { top: 0, right: 0, bottom: 0, left: 0 },
    breakpoints: { selectBreakpointValue: <T>() => ({}) as T },
  });

/**
 * Themes of the older views. They are created once when the app starts, and don't follow the size of the window. Code
 * outside of views reads fixed values such as spacing from `dark`. New views use `useTheme`.
 */
export const deprecatedTheme: Readonly<Record<ThemeType, Theme>> = {
  light: createStaticTheme(ThemeTypes.LIGHT),
  dark: createStaticTheme(ThemeTypes.DARK),
};
