/** Width of the widest tablet, in points. */
const TABLET_WIDTH = 1024;
/**
 * Width of the app in a window that is wider than a tablet, in points. At full width, a row's text and arrow would be
 * too far apart, and a single picture would fill the window.
 */
export const WIDE_WINDOW_APP_WIDTH = 640;

/** Returns the width of the app for a browser's window. In a wide window, the app is in the middle. */
export const getAppWidth = (windowWidth: number): number =>
  windowWidth > TABLET_WIDTH ? WIDE_WINDOW_APP_WIDTH : windowWidth;
