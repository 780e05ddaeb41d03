import { Dimensions, StatusBar } from 'react-native';
import { hasNotch } from '@/ui/design/tokens/notch';
import { getDesignDimensions, getDeviceScreenInfo } from '@/ui/design/tokens/screenClass';

const NOTCH_HEIGHT = 22;

/** The status bar's height as the older views count it: the reported height, and more where there is a notch. */
export function getStatusBar(reportedHeight: number | null | undefined, hasNotch: boolean) {
  const notchHeight = hasNotch ? NOTCH_HEIGHT : 0;
  return { notchHeight, statusBarHeight: (reportedHeight ?? 0) + notchHeight };
}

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
  isIosWithNotch: false,
  ...getStatusBar(StatusBar.currentHeight, hasNotch),
};
