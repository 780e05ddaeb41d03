import { DESIGN_WIDTH, type DeviceScreenInfo, type ScaledDimensions } from './screenClass';
import { deviceInfo, dimensions } from './startupScreen';

interface Screen {
  deviceInfo: DeviceScreenInfo;
  dimensions: ScaledDimensions;
}

const atStart: Screen = { deviceInfo, dimensions };

/**
 * What older cards are measured by: the screen as it was at the start, or what is left of it in a window that has grown narrower
 * since, which the `theme` knows. The window's height doesn't count, as a keyboard takes some of it.
 */
export function getCardScreen(theme = atStart) {
  const { deviceWidth } = theme.dimensions;
  return {
    width: Math.min(dimensions.deviceWidth, deviceWidth),
    w: (length: number) => Math.min(dimensions.scaledWidth(length), (length * deviceWidth) / DESIGN_WIDTH),
    isTablet: deviceInfo.isTablet && theme.deviceInfo.isTablet,
  };
}
