import { DESIGN_WIDTH, type DeviceScreenInfo, type ScaledDimensions } from './screenClass';
import { deviceInfo, dimensions } from './startupScreen';

interface Screen {
  deviceInfo: DeviceScreenInfo;
  dimensions: ScaledDimensions;
}

const atStart: Screen = { deviceInfo, dimensions };

/**
 * Returns the screen size for older cards: the size when the app was started or, if the window has become narrower, its
 * current size. Without the current `theme`, always returns the size at the start. The height is ignored, because the
 * keyboard may take part of it.
 */
export function getCardScreenSize(theme = atStart) {
  const { deviceWidth } = theme.dimensions;
  return {
    width: Math.min(dimensions.deviceWidth, deviceWidth),
    w: (length: number) => Math.min(dimensions.scaledWidth(length), (length * deviceWidth) / DESIGN_WIDTH),
    isTablet: deviceInfo.isTablet && theme.deviceInfo.isTablet,
  };
}
