import { expect, test } from 'vitest';
import { getDeviceScreenInfo, getScaledDimensions } from '@/ui/design/tokens/screenClass';

test.each([
  [375, 667, 'DEFAULT', 'phone'],
  [360, 667, 'DEFAULT', 'phone'],
  [360, 640, 'SMALL', 'phone'],
  [359, 800, 'SMALL', 'phone'],
  [650, 900, 'DEFAULT', 'phone'],
  [651, 900, 'TABLET', 'tablet'],
  [1024, 768, 'TABLET', 'tablet'],
  [700, 800, 'TABLET', 'foldPhone'],
  [600, 700, 'DEFAULT', 'foldPhone'],
  [500, 600, 'SMALL', 'phone'],
  [600, 500, 'SMALL', 'foldPhone'],
])('a window of %i by %i is %s, a %s', (width, height, deviceType, screenType) => {
  expect(getDeviceScreenInfo(height, width)).toMatchObject({ deviceType, screenType });
});

test('a wide and low window is a tablet that is also small', () => {
  expect(getDeviceScreenInfo(400, 900)).toMatchObject({ deviceType: 'TABLET', isSmallMobile: true });
});

test.each([
  [390, 844, 375, 667],
  [844, 390, 667, 375],
  [500, 500, 375, 667],
])(
  'the lengths of the design are scaled to a window of %i by %i',
  (width, height, designWidth, designHeight) => {
    const { scaledWidth, scaledHeight } = getScaledDimensions(width, height);
    expect([scaledWidth(designWidth), scaledHeight(designHeight)]).toEqual([width, height]);
  },
);
