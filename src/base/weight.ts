const GRAMS_PER_OUNCE = 28.349523125;

/** Weight in grams up to which the scale counts as empty. */
export const SCALE_TOLERANCE = 2;

export const gramToOunce = (grams: number): number => grams / GRAMS_PER_OUNCE;

/** Rounds as kitchen scales do: to the gram, or to a tenth of an ounce. */
export function roundWeight(weight: number, isGram: boolean): number {
  const steps = isGram ? 1 : 10;
  // Adding 0 turns -0 into 0.
  return Math.round(weight * steps) / steps + 0;
}
