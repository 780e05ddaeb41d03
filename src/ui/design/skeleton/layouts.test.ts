/*
 * Checks the geometry and the colours of placeholders as plain numbers, without rendering
 * anything. The layouts are calculated for a mocked screen of 375 by 812 points, so the expected
 * values can be followed by hand. Tag rows and colours are tested directly, because their
 * functions get the screen width or the theme as arguments.
 */
import { describe, expect, test, vi } from 'vitest';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { getContentPrimaryColor, getThemeColor } from './colors';
import { type LayoutName, layouts } from './layouts';
import { getWidth, getWrapperWidth } from './measures';
import { getTagPositionsAndRows } from './tagRows';

// The layouts read the screen size while their modules load, so it must be replaced for the whole
// file and can't vary between tests.
vi.mock('@/ui/design/tokens/startupScreen', async () => {
  const { getScaledDimensions, getDeviceScreenInfo } = await import('@/ui/design/tokens/screenClass');
  const dimensions = getScaledDimensions(375, 812);
  const deviceInfo = getDeviceScreenInfo(812, 375);
  return {
    dimensions,
    deviceInfo,
    deprecatedVars: { ...dimensions, w: dimensions.scaledWidth, IS_TABLET: false, IS_SMALL_MOBILE: false },
  };
});

/**
 * Lists the shapes of all areas in one array, with y relative to the shape's own area. Heights are
 * rounded to two decimals, because products such as 0.93 * 176 aren't exact in floating point.
 */
const shapesOf = (name: LayoutName, props = {}) =>
  layouts[name](props).flatMap((canvas) =>
    canvas.shapes.map(({ x, y, width, height }) => [x, y, width, Math.round(height * 100) / 100]),
  );

describe('placeholders on a screen with a width of 375 points', () => {
  test('the middle card of the carousel is the largest, and the first one shows only its edge', () => {
    expect(shapesOf('cardCarousel')).toEqual([
      [-296, expect.closeTo(6.16), 312, 163.68],
      [32, 0, 312, 176],
      [360, expect.closeTo(6.16), 312, 163.68],
    ]);
  });

  test.each([
    ['content', {}, [[16, 0, 343, 16]]],
    [
      'text',
      { numberOfLines: 2 },
      [
        [16, 4, 343, 16],
        [16, 24, 343, 16],
      ],
    ],
    ['featuredVideoCard', { height: 410 }, [[0, 0, 375, 410]]],
    [
      'chefTipCard',
      {},
      [
        [129.5, 0, 116, 58],
        [16, 58, 343, 210],
      ],
    ],
    [
      'actionRow',
      { numberOfLines: 1 },
      [
        [16, 24, 150, 16],
        [284, 24, 75, 16],
      ],
    ],
  ] as const)('%s with %o', (name, props, shapes) => {
    expect(shapesOf(name, props)).toEqual(shapes);
  });

  // A card and its gap take 64 + 16 = 80 points, and 375 / 80 gives 4 whole cards. Each card has
  // two lines of text, hence 8 bars.
  test('icon cards fill the row, and one more continues beyond the screen', () => {
    const [icons, texts] = layouts.iconCardRow({});
    expect([icons?.shapes.length, texts?.shapes.length, texts?.height]).toEqual([4, 8, 50]);
    expect(layouts.iconCardRow({ isFullWidth: true })[0]?.shapes).toHaveLength(5);
  });

  test('placeholders are as wide as the cards that they replace', () => {
    expect([
      getWrapperWidth('small'),
      getWrapperWidth(),
      getWidth(),
      getWidth({ isFullWidth: true }),
    ]).toEqual([164, 200, 324, 343]);
  });
});

describe('placeholders of tags', () => {
  const page = { pagePadding: 16, padding: 8, height: 24, deviceWidth: 375 };

  test('continue in the next row when one is full', () => {
    // The fifth tag would start at 231 + 87 + 8 = 326 and end at 379, beyond the limit of 375 - 16
    // = 359. It moves to x = 16 in the row at y = 24 + 8 = 32.
    expect(getTagPositionsAndRows({ ...page, sizes: [66, 64, 61, 87, 53, 168] })).toEqual({
      rows: 2,
      xPositions: [16, 90, 162, 231, 16, 77],
      yPositions: [0, 0, 0, 0, 32, 32],
    });
  });

  test.each([
    ['no tags', [], 1, []],
    ['a tag that ends just at the margin', [343], 2, [32]],
    ['a tag that is too wide', [400], 2, [32]],
  ])('the rows of placeholder tags with %s', (_name, sizes, rows, yPositions) => {
    expect(getTagPositionsAndRows({ ...page, sizes })).toMatchObject({ rows, yPositions });
  });
});

test('the colours of placeholders depend on the flags', () => {
  const theme = deprecatedTheme.light;
  const { bgContent, bgMain } = theme.colors;
  expect(getContentPrimaryColor({ theme })).toBe(bgContent);
  // Without `isLight` the dark branch is used, although the theme passed is the light one. Only
  // the flags choose the branch.
  expect(getContentPrimaryColor({ theme, isCalculator: true })).toBe(bgMain);
  const { primary, secondary } = getThemeColor({ theme, isLight: true });
  expect(primary).toBe('#fcf6f9');
  expect(getContentPrimaryColor({ theme, isLight: true, isCalculator: true })).toBe(primary);
  expect(getContentPrimaryColor({ theme, isLight: true, isDark: true })).toBe(secondary);
});
