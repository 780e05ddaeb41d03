/**
 * An open circle with its gap at the bottom. Angles are in degrees, clockwise from the beginning of the arc at the
 * lower left.
 */
export interface Dial {
  x: number;
  y: number;
  radius: number;
}

export const DIAL_DEGREES = 270;
/** Angle at which the dial begins, in degrees clockwise from the right. */
const START = 135;

export function polarToCartesian({ x, y, radius }: Dial, angle: number) {
  const radians = ((START + angle) * Math.PI) / 180;
  return { x: x + radius * Math.cos(radians), y: y + radius * Math.sin(radians) };
}

const write = ({ x, y }: { x: number; y: number }) => `${x.toFixed(2)} ${y.toFixed(2)}`;

/** Returns the SVG path along the dial from one angle to another. */
export function createArc(dial: Dial, from: number, to: number): string {
  const isLong = to - from > 180 ? 1 : 0;
  const { radius } = dial;
  const end = write(polarToCartesian(dial, to));
  return `M ${write(polarToCartesian(dial, from))} A ${radius} ${radius} 0 ${isLong} 1 ${end}`;
}

export const createBackgroundPath = (dial: Dial) => createArc(dial, 0, DIAL_DEGREES);
export const createProgressPath = (dial: Dial, angle: number) => createArc(dial, 0, angle);
