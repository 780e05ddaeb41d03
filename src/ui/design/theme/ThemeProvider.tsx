import { createContext, memo, type ReactNode, useCallback, useContext, useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { type BreakpointMap, selectClosestBreakpointValue } from '@/ui/design/theme/breakpoints';
import { createTheme, type Theme } from '@/ui/design/theme/createTheme';
import { useThemeType } from '@/ui/design/theme/themeType';
import { DeviceType, type ThemeType, ThemeTypes } from '@/ui/design/tokens/names';
import { useDeviceInfo, useDimensions } from '@/ui/design/tokens/useScreen';

/** What a view gets that stands in no provider. */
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

/** Chooses from breakpoint maps by the window's width. */
export function useSelectBreakpointValue(): <T>(map: BreakpointMap<T>) => T {
  const { width } = useWindowDimensions();
  return useCallback((map) => selectClosestBreakpointValue(map, width), [width]);
}

/** The map's value for the window's width. Callers may pass a new literal map each time. */
export function useBreakpointValue<T>(map: BreakpointMap<T>): T {
  const { width } = useWindowDimensions();
  const { base, sm, md, lg, xl } = map;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the entries count, not the record that holds them
  return useMemo(() => selectClosestBreakpointValue(map, width), [base, sm, md, lg, xl, width]);
}

interface ThemeProviderProps {
  /** Fixes the theme of this subtree, whatever the user chose. */
  themeType?: ThemeType;
  children?: ReactNode;
}

export const ThemeProvider = memo(function ThemeProvider({ themeType, children }: ThemeProviderProps) {
  const chosen = useThemeType().themeType;
  const deviceInfo = useDeviceInfo();
  const dimensions = useDimensions();
  const safeAreaInsets = useSafeAreaInsets();
  const selectBreakpointValue = useSelectBreakpointValue();
  const drawnType = themeType ?? chosen;

  const theme = useMemo(
    () =>
      createTheme({
        themeType: drawnType,
        deviceInfo,
        dimensions,
        safeAreaInsets,
        breakpoints: { selectBreakpointValue },
      }),
    [drawnType, deviceInfo, dimensions, safeAreaInsets, selectBreakpointValue],
  );
  return <ThemeContext value={theme}>{children}</ThemeContext>;
});
