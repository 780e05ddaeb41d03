/*
 * Assembles the theme object that views read: colours by theme type, spacing and text styles by
 * device type, plus the screen data that the caller hands in. The lookups return shared tables
 * instead of copies, so a change to one table would show in each theme that uses it. `Typography`
 * and `makeStyles` cache their styles per theme object, so a new theme object starts with empty
 * caches even if its values are the same.
 */
import type { BreakpointMap } from '@/ui/design/theme/breakpoints';
import { type ColorName, type ColorTable, colors } from '@/ui/design/tokens/colors';
import { DeviceType, type ThemeType } from '@/ui/design/tokens/names';
import type { DeviceScreenInfo, ScaledDimensions } from '@/ui/design/tokens/screenClass';
import { gridLayout, type Spacing } from '@/ui/design/tokens/spacing';
import { type TypographyScale, typography } from '@/ui/design/tokens/typography';

interface Insets {
  top: number;
  right: number;
  bottom: number;
  left: number;
}

interface ThemeSurroundings {
  deviceInfo: DeviceScreenInfo;
  dimensions: ScaledDimensions;
  safeAreaInsets: Insets;
  breakpoints: { selectBreakpointValue: <T>(map: BreakpointMap<T>) => T };
}

/** Colours, spacing, text styles and screen data for all views. */
export interface Theme extends ThemeSurroundings {
  colors: ColorTable;
  /** Returns a colour of another theme. Without `themeType`, the colour of this theme. */
  colorsOverride: (name: ColorName, themeType?: ThemeType) => string;
  spacing: Spacing;
  typography: TypographyScale;
}

const { defaultMobile } = gridLayout;

/**
 * Small phones differ only in the sizes listed here: `m` is 16 instead of 24, while `l` stays at
 * 40 because it comes from `defaultMobile`.
 */
export const spacingSize: Readonly<Record<DeviceType, Spacing>> = {
  SMALL: { ...defaultMobile, xs: 4, s: 6, sm: 16, m: 16, ml: 24 },
  DEFAULT: defaultMobile,
  TABLET: defaultMobile,
};

export const typographySize: Readonly<Record<DeviceType, TypographyScale>> = {
  SMALL: typography,
  DEFAULT: typography,
  TABLET: typography,
};

export const getColors = (themeType: ThemeType): ColorTable => colors[themeType];

/**
 * An undefined `themeType` falls back to `ownType`, so callers can pass on an optional override
 * without checking it.
 */
export const getColorsOverride =
  (ownType: ThemeType): Theme['colorsOverride'] =>
  (name, themeType = ownType) =>
    getColors(themeType)[name];

export const getSpacing = (deviceType: DeviceType = DeviceType.DEFAULT): Spacing => spacingSize[deviceType];

export const getTypography = (deviceType: DeviceType): TypographyScale => typographySize[deviceType];

export function createTheme({ themeType, ...rest }: ThemeSurroundings & { themeType: ThemeType }): Theme {
  return {
    colors: getColors(themeType),
    colorsOverride: getColorsOverride(themeType),
    spacing: getSpacing(rest.deviceInfo.deviceType),
    typography: getTypography(rest.deviceInfo.deviceType),
    ...rest,
  };
}
