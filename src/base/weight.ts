const GRAMS_PER_OUNCE = 28.349523125;

/** Grams that a scale may show when nothing lies on it. */
export const SCALE_TOLERANCE = 2;

export const gramToOunce = (grams: number): number => grams / GRAMS_PER_OUNCE;

/** As precise as a kitchen scale shows it: to the gram, or to the tenth of an ounce. */
export function roundWeight(weight: number, isGram: boolean): number {
  const steps = isGram ? 1 : 10;
  // The sum turns -0 into 0.
  return Math.round(weight * steps) / steps + 0;
}
