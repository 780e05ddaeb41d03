import { Dimensions } from 'react-native';
import { getDesignDimensions, getDeviceScreenInfo } from '@/ui/design/tokens/screenClass';

const { width, height } = Dimensions.get('window');

/** The screen as it was when the app started. It never follows the window; new views take `useTheme`. */
export const deviceInfo = getDeviceScreenInfo(height, width);
export const dimensions = getDesignDimensions(width, height);

/** The screen metrics of the older views. */
export const deprecatedVars = {
  deviceWidth: width,
  deviceHeight: height,
  w: dimensions.scaledWidth,
  h: dimensions.scaledHeight,
  IS_TABLET: deviceInfo.isTablet,
  IS_SMALL_MOBILE: deviceInfo.isSmallMobile,
  deviceType: deviceInfo.deviceType,
};
