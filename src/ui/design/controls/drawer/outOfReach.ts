import { Platform } from 'react-native';

/**
 * For what lies under a dialog: neither a screen reader nor, in a browser, the keyboard may get there. A phone would make a view
 * of it only once it is covered, and then take apart and rebuild all that stands in it.
 */
export const outOfReach = (isCovered: boolean): object => ({
  collapsable: false,
  ...(Platform.OS === 'web' ? { inert: isCovered } : { 'aria-hidden': isCovered }),
});

/** The same for what something else has taken the place of: its heading no longer names the page. */
export const outOfSight = (isHidden: boolean): object => ({
  ...outOfReach(isHidden),
  'aria-hidden': isHidden,
});
