import { expect, test, vi } from 'vitest';
import { getCardScreenSize } from './cardScreen';
import { getDeviceScreenInfo, getScaledDimensions } from './screenClass';

vi.mock('./startupScreen', async () => {
  const screen = await import('./screenClass');
  return {
    dimensions: screen.getScaledDimensions(750, 1000),
    deviceInfo: screen.getDeviceScreenInfo(1000, 750),
  };
});

test.each([
  ['as large as at the start', 750, 1000, [200, 750, true]],
  ['wider', 900, 1000, [200, 750, true]],
  ['as wide as a phone', 375, 1000, [100, 375, false]],
  ['as narrow as a phone, with a keyboard', 375, 300, [100, 375, false]],
])('cards have the right size in a window that is %s', (_case, width, height, expected) => {
  const dimensions = getScaledDimensions(width, height);
  const screen = getCardScreenSize({ dimensions, deviceInfo: getDeviceScreenInfo(height, width) });
  expect([screen.w(100), screen.width, screen.isTablet]).toEqual(expected);
});
