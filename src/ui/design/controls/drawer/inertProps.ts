import { Platform } from 'react-native';

/**
 * Returns properties for a view that dialogs can cover. While covered, the view can't be reached by screen readers or,
 * in browsers, by the keyboard. Without `collapsable: false`, phones would create the native view only when it is
 * covered, and then recreate its content.
 */
export const getInertProps = (isCovered: boolean): object => ({
  collapsable: false,
  ...(Platform.OS === 'web' ? { inert: isCovered } : { 'aria-hidden': isCovered }),
});

/**
 * Returns properties for a view that other content can replace. While replaced, the view can't be reached by screen
 * readers or the keyboard, and its heading no longer names the page.
 */
export const getHiddenProps = (isHidden: boolean): object => ({
  ...getInertProps(isHidden),
  'aria-hidden': isHidden,
});
