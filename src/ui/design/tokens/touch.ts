/** Minimum width and height of a touch area, in points. */
export const MIN_TOUCH_SIZE = 44;

/** Returns the touch margin on each side that a control of this size needs to be easy to press. */
export const getHitSlop = (side: number): number => Math.max(0, Math.ceil((MIN_TOUCH_SIZE - side) / 2));

/** Touch margin of small icons that can be pressed, in points on each side. */
export const HIT_SLOP = getHitSlop(24);
