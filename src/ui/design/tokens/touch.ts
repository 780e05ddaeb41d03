/** The least side of something that is touched. */
export const LEAST_TARGET = 44;

/** The margin that brings a control of this side to a target that a finger hits. */
export const getHitSlop = (side: number): number => Math.max(0, Math.ceil((LEAST_TARGET - side) / 2));

/** The touch margin of the small icons that are pressed by themselves. */
export const HIT_SLOP = getHitSlop(24);
