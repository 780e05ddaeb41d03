/** In points of the design. */
export const DIAMETER = 200;
const RADIUS = DIAMETER / 2;
/** Between the dial and its labels. */
const LABEL_GAP = 25;

/** How far the dial turns for each position, in degrees; and where the position's label stands: its angle and side. */
const positions = [
  { rotation: 0, angle: 315, side: 'left' },
  { rotation: 90, angle: 315, side: 'right' },
  { rotation: 135, angle: 360, side: 'right' },
  { rotation: 180, angle: 45, side: 'right' },
  { rotation: 270, angle: 45, side: 'left' },
  { rotation: 315, angle: 360, side: 'left' },
] as const;

/** For an animation that goes from position to position. */
export const rotations = {
  inputRange: positions.map((_, index) => index),
  outputRange: positions.map(({ rotation }) => `${rotation}deg`),
};

/** Where labels stand around the dial: how far out from its middle on their side, and how far below its top. */
export const labelPlaces = positions.map(({ angle, side }) => {
  const radians = (angle * Math.PI) / 180;
  return {
    side,
    fromMiddle: RADIUS * Math.cos(radians) + LABEL_GAP,
    top: RADIUS * Math.sin(radians) + RADIUS,
  };
});
