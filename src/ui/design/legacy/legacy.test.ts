/*
 * Checks the calculations behind the older buttons, tooltips and list rows without rendering
 * anything. Colours, measurements and flags go in as plain values, and the results are compared
 * with exact colours and points. The tooltip and row cases assume a screen 375 points wide.
 */
import { expect, test, vi } from 'vitest';
import {
  getChildrenColor,
  getColorFlags,
  getIconColor,
  type NameOrColor,
} from '@/ui/design/legacy/buttonColors';
import { getLeftMaxWidth, getRightMaxWidth, type RowLook } from '@/ui/design/legacy/listItemLayout';
import {
  getTipContainerCoordinates,
  getTipCoordinates,
  getTriangleCoordinates,
} from '@/ui/design/legacy/tooltip/placement';
import { colors } from '@/ui/design/tokens/colors';
import { getScaledDimensions } from '@/ui/design/tokens/screenClass';
import { gridLayout } from '@/ui/design/tokens/spacing';

// Vitest moves this call above the imports, so modules that read the width while loading already
// get 375.
vi.mock('@/ui/design/tokens/startupScreen', () => ({ deprecatedVars: { deviceWidth: 375 } }));

/**
 * Returns the label's colour as a value from the theme, but the icon's colour as a name.
 * `textColor` only goes into the first.
 */
const label = (
  variant: 'contained' | 'outlined' | 'text',
  color: NameOrColor,
  isLight: boolean,
  textColor?: string,
) => {
  const buttonStyle = { variant, color, isLight, ...getColorFlags(color) };
  const theme = { colors: colors[isLight ? 'light' : 'dark'] };
  return [getChildrenColor({ ...buttonStyle, textColor, theme }), getIconColor(buttonStyle)];
};

test('the label of an older button is readable on its background', () => {
  const { dark, light } = colors;
  expect(label('contained', 'primary', false)).toEqual([dark.bgContent, 'bgContent']);
  expect(label('contained', 'primary', true)).toEqual([light.text, 'text']);
  expect(label('contained', 'danger', false)).toEqual([dark.text, 'text']);
  expect(label('outlined', 'danger', false)).toEqual([dark.danger, 'danger']);
  // A colour that isn't a name becomes the label itself if the button has no filling. On a filled
  // button the label is `bgContent`, unless `textColor` is given.
  expect(label('text', '#123456', false)[0]).toBe('#123456');
  expect(label('contained', '#123456', false)[0]).toBe(dark.bgContent);
  expect(label('contained', '#123456', false, '#fff')[0]).toBe('#fff');
});

// The tooltip's target is 100 points wide and 40 high. The bubble is 200 wide and, with its triangle, 60 high.
test.each([
  [20, undefined, 30, 60],
  [255, undefined, -30, 120],
  [255, { right: 16 }, -46, 136],
  [100, undefined, 0, 90],
  [20, { left: 8, right: 300 }, 38, 52],
])(
  'for a target at the position %i with the offset %o, the bubble moves sideways by %i',
  (targetX, offsetProp, shift, triangle) => {
    const placement = 'outside-top';
    const position = getTipContainerCoordinates({
      placement,
      wrapperMeasurements: { w: 100, h: 40 },
      tipContainerMeasurements: { w: 375, h: 60 },
    });
    expect(position).toEqual({ left: -137.5, top: -60 });
    // `px` is the left edge of the bubble when it is centred on the target. For 255 it is 205, so
    // the bubble would end at 405, 30 points beyond the screen, and moves by -30. With `right: 16`
    // it moves 16 further.
    const tipMeasurements = { w: 200, px: targetX + 50 - 100 };
    expect(getTipCoordinates({ tipMeasurements, offsetProp })).toBe(shift);
    // In all cases `left` is 90, so the triangle stays at the target while the bubble moves.
    // Within a bubble that moved by 30, it is therefore at 60.
    expect(getTriangleCoordinates({ tipMeasurements, placement }).left - shift).toBe(triangle);
  },
);

test.each([
  ['outside-bottom', 120],
  ['inside-top', 0],
  ['inside-bottom', 60],
] as const)('with the placement %s, the bubble is at %i', (placement, top) => {
  // The target is 120 high and the bubble 60, so at the bottom inside it starts at 120 - 60 = 60.
  const sizes = { wrapperMeasurements: { w: 100, h: 120 }, tipContainerMeasurements: { w: 375, h: 60 } };
  expect(getTipContainerCoordinates({ placement, ...sizes }).top).toBe(top);
});

const theme = { dimensions: getScaledDimensions(375, 667), spacing: gridLayout.defaultMobile };
const row: RowLook = {
  hasPadding: true,
  hasArrow: true,
  hasMeta: false,
  hasActionElement: false,
  hasActionTitle: true,
  actionTitleSize: 'small',
  isRightPriority: false,
  hasLargeTexts: false,
};
/**
 * All widths are passed in each case, but only the last case sets the flags for `meta` and
 * `actionElement`. Both limits then fall by 126 points, from 244 to 118 and from 199 to 73.
 */
const widths = { meta: 50, content: 120, actionElement: 60, actionTitle: 100 };

test.each<[Partial<RowLook>, number, number]>([
  [{}, 244, 199],
  [{ hasPadding: false }, 252, 231],
  [{ isRightPriority: true }, 219, 244],
  [{ hasLargeTexts: true }, 221.5, 199],
  [{ hasMeta: true, hasActionElement: true, actionTitleSize: 'big' }, 118, 73],
])('a row with %o has %i points for its texts and %i for its action title', (changes, left, right) => {
  expect(getLeftMaxWidth(theme, { ...row, ...changes }, widths)).toBe(left);
  expect(getRightMaxWidth(theme, { ...row, ...changes }, widths)).toBe(right);
});
