/** A placeholder in a canvas; x and y count from the canvas's top left. */
export interface Shape {
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
  /** Only the upper corners are round. */
  isHalfDisc?: boolean;
}

const CARD_RADIUS = 16;

/** A card or a picture. */
export const card = (x: number, y: number, width: number, height: number, isRound = true): Shape => ({
  x,
  y,
  width,
  height,
  radius: isRound ? CARD_RADIUS : 0,
});

/** A line of text, with round ends. */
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
