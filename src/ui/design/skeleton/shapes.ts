/** A placeholder shape. Its position is relative to the top left corner of its area. */
export interface Shape {
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
  /** Whether only the upper corners are rounded. */
  isHalfDisc?: boolean;
}

const CARD_RADIUS = 16;

/** Returns the shape of a card or a picture. */
export const card = (x: number, y: number, width: number, height: number, isRound = true): Shape => ({
  x,
  y,
  width,
  height,
  radius: isRound ? CARD_RADIUS : 0,
});

/** Returns the shape of a line of text, with rounded ends. */
export const bar = (x: number, y: number, width: number, height = 0): Shape => ({
  x,
  y,
  width,
  height,
  radius: height / 2,
});

export const circle = (centerX: number, centerY: number, radius: number): Shape => ({
  x: centerX - radius,
  y: centerY - radius,
  width: 2 * radius,
  height: 2 * radius,
  radius,
});

export const halfDisc = (centerX: number, centerY: number, radius: number): Shape => ({
  ...circle(centerX, centerY, radius),
  height: radius,
  isHalfDisc: true,
});
