export const THUMB_SIZE = 40;

/** Returns the distance between two snap points on a control of this width. */
export const getSnapPointDistance = (width: number, snapPoints: number): number =>
  snapPoints > 1 ? Math.max(0, width - THUMB_SIZE) / (snapPoints - 1) : 0;

/** Returns the thumb's position in snap points. 2.5 is halfway between the third and the fourth. */
export const getThumbPosition = (offset: number, step: number): number =>
  // Round the result. Otherwise the last snap point could have a position slightly above its index.
  step > 0 ? Math.round((offset / step) * 1e6) / 1e6 : 0;

/** Returns the index of the last snap point that the thumb has reached. `index` is the previous one. */
export function getReachedSnapPoint(position: number, index: number): number {
  const below = Math.floor(position);
  return index > below ? Math.ceil(position) : below;
}
