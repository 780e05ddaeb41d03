import { Platform } from 'react-native';

/** For what lies under a dialog: neither a screen reader nor, in a browser, the keyboard may get there. */
export const outOfReach = (isCovered: boolean): object =>
  Platform.OS === 'web' ? { inert: isCovered } : { 'aria-hidden': isCovered };
