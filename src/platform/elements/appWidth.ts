/** The widest window that a tablet has. */
const TABLET_WIDTH = 1024;
/** In a wider one, a row's text and its arrow would be too far apart, and one picture would fill it. */
export const WIDE_WINDOW_APP_WIDTH = 640;

/** How much of a browser's window the app takes, in its middle. */
export const getAppWidth = (windowWidth: number): number =>
  windowWidth > TABLET_WIDTH ? WIDE_WINDOW_APP_WIDTH : windowWidth;
