/**
 * Settings for a gesture's configuration. They name the direction in which the browser can still scroll the page when a
 * finger starts on the gesture's view. Setting `touchAction` on the gesture detector has no effect, because the
 * configuration overrides it.
 */
export const allowVerticalScroll: object = { touchAction: 'pan-y' };
export const allowHorizontalScroll: object = { touchAction: 'pan-x' };
/** Setting for the configuration of a press gesture, which doesn't need to prevent scrolling. */
export const allowAllScroll: object = { touchAction: 'manipulation' };
