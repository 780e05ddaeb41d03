/** Diameter of the dial in px. */
export const DIAMETER = 200;
const RADIUS = DIAMETER / 2;
const LABEL_GAP = 25;

/** The positions of the dial: the rotation in degrees, and the angle and side of the label. */
const positions = [
  { rotation: 0, angle: 315, side: 'left' },
  { rotation: 90, angle: 315, side: 'right' },
  { rotation: 135, angle: 360, side: 'right' },
  { rotation: 180, angle: 45, side: 'right' },
  { rotation: 270, angle: 45, side: 'left' },
  { rotation: 315, angle: 360, side: 'left' },
] as const;

/** Options for `interpolate`, which convert the index of a position to its rotation. */
export const rotationInterpolation = {
  inputRange: positions.map((_, index) => index),
  outputRange: positions.map(({ rotation }) => `${rotation}deg`),
};

/**
 * Places of the labels around the dial. `fromMiddle` is the horizontal distance from the centre of the dial, and `top`
 * the distance from its upper edge.
 */
export const labelPlaces = positions.map(({ angle, side }) => {
  const radians = (angle * Math.PI) / 180;
  return {
    side,
    fromMiddle: RADIUS * Math.cos(radians) + LABEL_GAP,
    top: RADIUS * Math.sin(radians) + RADIUS,
  };
});
