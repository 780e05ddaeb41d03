import { createContext, memo, type ReactNode, useCallback, useContext, useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type BreakpointMap, selectClosestBreakpointValue } from '@/ui/design/theme/breakpoints';
import { createTheme, type Theme } from '@/ui/design/theme/createTheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { DeviceType, type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';
import { useDeviceInfo, useDimensions } from '@/ui/design/tokens/useScreen';

/** The current theme. Views without a `ThemeProvider` around them get this default. */
export const ThemeContext = createContext<Theme>(
  createTheme({
    themeType: ThemeTypes.DARK,
    deviceInfo: {
      deviceType: DeviceType.DEFAULT,
      isSmallMobile: false,
      isTablet: false,
      isSquarePhone: false,
      screenType: 'phone',
    },
    dimensions: { deviceHeight: 0, deviceWidth: 0, scaledHeight: () => 0, scaledWidth: () => 0 },
    safeAreaInsets: { top: 0, right: 0, bottom: 0, left: 0 },
    breakpoints: { selectBreakpointValue: <T,>() => 0 as T },
  }),
);

export const useTheme = (): Theme => useContext(ThemeContext);

/** Returns a function that selects a value for the current window width from a breakpoint map. */
export function useSelectBreakpointValue(): <T>(map: BreakpointMap<T>) => T {
  const { width } = useWindowDimensions();
  return useCallback((map) => selectClosestBreakpointValue(map, width), [width]);
}

/**
 * Returns the value for the current window width from a breakpoint map. Callers may pass a new map with the same values
 * on each render.
 */
export function useBreakpointValue<T>(map: BreakpointMap<T>): T {
  const { width } = useWindowDimensions();
  const { base, sm, md, lg, xl } = map;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the values are compared, because the map may be new
  return useMemo(() => selectClosestBreakpointValue(map, width), [base, sm, md, lg, xl, width]);
}

interface ThemeProviderProps {
  /** Theme of all views inside. By default, the theme that the user chose. */
  themeType?: ThemeType;
  children?: ReactNode;
}

export const ThemeProvider = memo(function ThemeProvider({ themeType, children }: ThemeProviderProps) {
  const chosen = useThemeType().themeType;
  const deviceInfo = useDeviceInfo();
  const dimensions = useDimensions();
  const safeAreaInsets = useSafeAreaInsets();
  const selectBreakpointValue = useSelectBreakpointValue();
  const activeThemeType = themeType ?? chosen;

  const theme = useMemo(
    () =>
      createTheme({
        themeType: activeThemeType,
        deviceInfo,
        dimensions,
        safeAreaInsets,
        breakpoints: { selectBreakpointValue },
      }),
    [activeThemeType, deviceInfo, dimensions, safeAreaInsets, selectBreakpointValue],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
});
