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
 * The themes of the older views, made once at start-up: no later change of the window reaches them. Code outside any
 * view takes fixed values from `dark`. New views take `useTheme`.
 */
export const deprecatedTheme: Readonly<Record<ThemeType, Theme>> = {
  light: createStaticTheme(ThemeTypes.LIGHT),
  dark: createStaticTheme(ThemeTypes.DARK),
};
