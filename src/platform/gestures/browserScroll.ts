/**
 * For the configuration of a gesture: which way a browser still scrolls the page when a finger begins on the gesture's view. The
 * detector's `touchAction` is of no use, because the configuration is set after it and takes it back.
 */
export const scrollsUpAndDown: object = { touchAction: 'pan-y' };
export const scrollsSideways: object = { touchAction: 'pan-x' };
/** For a press, which takes no move from the page. */
export const scrollsAllWays: object = { touchAction: 'manipulation' };
