/*
 * Checks the theme's data without rendering anything: colour tables, spacing per device type, the
 * choice of breakpoint values and the translation of older text variants. Most tests build a
 * complete theme from a window size through `themeOf`, so they also cover how the size leads to a
 * device type. The last test loads its modules anew, because its theme depends on the window size
 * at import.
 */
import { expect, test, vi } from 'vitest';
import { selectClosestBreakpointValue } from '@/ui/design/theme/breakpoints';
import { createTheme } from '@/ui/design/theme/createTheme';
import { getFontStyles } from '@/ui/design/theme/fontStyles';
import { colorNames, type ThemeType } from '@/ui/design/tokens/names';
import { getDeviceScreenInfo, getScaledDimensions } from '@/ui/design/tokens/screenClass';

/**
 * The two helpers take the size in opposite orders: the first wants the height before the width.
 */
const themeOf = (themeType: ThemeType, width = 390, height = 844) =>
  createTheme({
    themeType,
    deviceInfo: getDeviceScreenInfo(height, width),
    dimensions: getScaledDimensions(width, height),
    safeAreaInsets: { top: 0, right: 0, bottom: 0, left: 0 },
    breakpoints: { selectBreakpointValue: (map) => selectClosestBreakpointValue(map, width) },
  });

test('both themes have the same colour names, the older ones first', () => {
  const { dark, light } = { dark: themeOf('dark').colors, light: themeOf('light').colors };
  // Comparing arrays also checks the order, so a colour added to the table must have the same
  // position in `colorNames`.
  expect(Object.keys(light)).toEqual(colorNames);
  expect(colorNames).toHaveLength(98);
  expect(colorNames.slice(0, 3)).toEqual(['primary', 'neutral', 'danger']);
  expect([dark.pumpkin, light.pumpkin]).toEqual(['#ffedd1', '#C1C195']);
  expect([dark.lemon, light.lemon]).toEqual(['#FFE163', '#FFE163']);
  expect([dark.surfaceAccentSecondary, light.surfaceAccentSecondary]).toEqual(['#0C2516', '#E2FCEB']);
});

test('a theme can return colours of the other theme', () => {
  const light = themeOf('light');
  expect(light.colorsOverride('text', 'dark')).toBe('#FDFCF7');
  expect(light.colorsOverride('text')).toBe(light.colors.text);
});

test('only small phones have less spacing', () => {
  const [small, phone, tablet] = [themeOf('dark', 360, 640), themeOf('dark'), themeOf('dark', 768, 1024)];
  // The first three sizes are specific to small phones. The 40 of `l` comes from the default
  // spacing.
  expect([small.spacing.s, small.spacing.m, small.spacing.ml, small.spacing.l]).toEqual([6, 16, 24, 40]);
  expect(tablet.spacing).toEqual(phone.spacing);
});

// In the third case 320 doesn't even reach `sm` (360), so the narrowest value present is used. In
// the last one `lg` counts although its value is undefined, because the key exists, and `other` is
// ignored because it is no breakpoint.
test.each([
  [{ base: 90, md: 110 }, 599, 90],
  [{ base: 90, md: 110 }, 600, 110],
  [{ sm: 'large', md: 'xXLarge' }, 320, 'large'],
  [{ base: 1, lg: undefined, other: 7 }, 2000, undefined],
])('from the breakpoint map %o, a window with a width of %i gets %o', (map, width, value) => {
  expect(selectClosestBreakpointValue<unknown>(map, width)).toBe(value);
});

test('an empty breakpoint map throws an error', () => {
  expect(() => selectClosestBreakpointValue({}, 400)).toThrow(
    expect.objectContaining({ code: 'app/invalid-input', message: 'Value was not set' }),
  );
});

test('an older text variant has a fixed mode', () => {
  const theme = themeOf('dark');
  // `toBe` checks that the theme's own object is returned, not a copy.
  expect(getFontStyles({ theme, variant: 'h1', mode: 'regular' })).toBe(theme.typography.largeTitle.bold);
  expect(getFontStyles({ theme, variant: 'body' })).toBe(theme.typography.body.regular);
  expect(getFontStyles({ theme })).toEqual({});
});

test('the older themes keep the window size from the start of the app, and have the colours of their type', async () => {
  // The modules must be reset before the imports, and the size mocked before the theme is
  // imported. Otherwise the theme could have been created with another window size.
  vi.resetModules();
  const { Dimensions } = await import('react-native');
  vi.spyOn(Dimensions, 'get').mockReturnValue({ width: 360, height: 640, scale: 1, fontScale: 1 });
  const { deprecatedTheme } = await import('@/ui/design/legacy/deprecatedTheme');
  expect(deprecatedTheme.light.colors.text).toBe('#030906');
  expect(deprecatedTheme.dark.spacing.m).toBe(16);
  expect(deprecatedTheme.dark.dimensions.scaledWidth(375)).toBe(360);
  expect(deprecatedTheme.dark.breakpoints.selectBreakpointValue({ base: 1 })).toEqual({});
});
