export const THUMB_SIZE = 40;

/** How far apart the snap points are on a control of this width. */
export const getStep = (width: number, snapPoints: number): number =>
  snapPoints > 1 ? Math.max(0, width - THUMB_SIZE) / (snapPoints - 1) : 0;

/** Where between the snap points the thumb is: 2.5 is in the middle between the third and the fourth. */
export const getPosition = (offset: number, step: number): number =>
  // Without the rounding, the last point could lie a hair's breadth after itself.
  step > 0 ? Math.round((offset / step) * 1e6) / 1e6 : 0;

/** The index follows the snap point that the thumb reached last. */
export function followPosition(position: number, index: number): number {
  const below = Math.floor(position);
  return index > below ? Math.ceil(position) : below;
}
