import { Dimensions } from 'react-native';
import { getDeviceScreenInfo, getScaledDimensions } from '@/ui/design/tokens/screenClass';

const { width, height } = Dimensions.get('window');

/**
 * Size class of the screen when the app was started. It doesn't follow the size of the window, so new views use
 * `useTheme`.
 */
export const deviceInfo = getDeviceScreenInfo(height, width);
export const dimensions = getScaledDimensions(width, height);

/** Screen size and scaling for the older views. They don't follow the size of the window. */
export const deprecatedVars = {
  deviceWidth: width,
  deviceHeight: height,
  w: dimensions.scaledWidth,
  h: dimensions.scaledHeight,
  IS_TABLET: deviceInfo.isTablet,
  IS_SMALL_MOBILE: deviceInfo.isSmallMobile,
  deviceType: deviceInfo.deviceType,
};
