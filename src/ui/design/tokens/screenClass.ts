import { DeviceType } from '@/ui/design/tokens/names';

export const DEFAULT_MAX_WIDTH = 650;
export const DEFAULT_MIN_HEIGHT = 667;
export const DEFAULT_MIN_WIDTH = 360;

export const DESIGN_WIDTH = 375;
export const DESIGN_HEIGHT = 667;
export const DESIGN_LANDSCAPE_WIDTH = 667;
export const DESIGN_LANDSCAPE_HEIGHT = 375;

/** Limits of a nearly square screen: its height divided by its width. An unfolded foldable phone has such a screen. */
export const FOLDING_PHONE_RATIO = 1.2;
export const FOLDING_PHONE_RATIO_LANDSCAPE = 1 / FOLDING_PHONE_RATIO;

export interface DeviceScreenInfo {
  isTablet: boolean;
  isSmallMobile: boolean;
  deviceType: DeviceType;
  isSquarePhone: boolean;
  screenType: 'foldPhone' | 'tablet' | 'phone';
}

export interface ScaledDimensions {
  deviceWidth: number;
  deviceHeight: number;
  /** Scales a width in the design to the current screen. */
  scaledWidth: (length: number) => number;
  scaledHeight: (length: number) => number;
}

export function getDeviceScreenInfo(height: number, width: number): DeviceScreenInfo {
  const isTablet = width > DEFAULT_MAX_WIDTH;
  const isSmallMobile = height < DEFAULT_MIN_HEIGHT || width < DEFAULT_MIN_WIDTH;
  const ratio = height / width;
  const isSquarePhone = ratio >= FOLDING_PHONE_RATIO_LANDSCAPE && ratio < FOLDING_PHONE_RATIO;

  let deviceType: DeviceType = DeviceType.DEFAULT;
  if (isTablet) deviceType = DeviceType.TABLET;
  else if (isSmallMobile) deviceType = DeviceType.SMALL;

  let screenType: DeviceScreenInfo['screenType'] = 'phone';
  if (isSquarePhone) screenType = 'foldPhone';
  else if (isTablet) screenType = 'tablet';

  return { isTablet, isSmallMobile, deviceType, isSquarePhone, screenType };
}

export function getDimensions(
  width: number,
  height: number,
  designWidth: number,
  designHeight: number,
  designLandscapeWidth: number,
  designLandscapeHeight: number,
): ScaledDimensions {
  const isLandscape = width > height;
  const fromWidth = isLandscape ? designLandscapeWidth : designWidth;
  const fromHeight = isLandscape ? designLandscapeHeight : designHeight;
  return {
    deviceWidth: width,
    deviceHeight: height,
    // Multiply before dividing. With a precomputed factor, the design's full width might not be exactly the width of
    // the screen.
    scaledWidth: (length) => (length * width) / fromWidth,
    scaledHeight: (length) => (length * height) / fromHeight,
  };
}

/** Returns the scaling from the design's screen size to this window. */
export function getScaledDimensions(width: number, height: number): ScaledDimensions {
  return getDimensions(
    width,
    height,
    DESIGN_WIDTH,
    DESIGN_HEIGHT,
    DESIGN_LANDSCAPE_WIDTH,
    DESIGN_LANDSCAPE_HEIGHT,
  );
}
