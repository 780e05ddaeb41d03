interface Counts {
  /** Number of ratings with one star, with two stars and so on. */
  counts: readonly number[];
}

export const getNumRatings = ({ counts }: Counts): number => counts.reduce((sum, count) => sum + count, 0);

/** Returns the average number of stars. Undefined without ratings. */
export function getRatingsWeightedAverage({
  counts,
  roundDecimal = 0,
}: Counts & { roundDecimal?: number }): number | undefined {
  const ratings = getNumRatings({ counts });
  if (ratings === 0) return undefined;
  const stars = counts.reduce((sum, count, index) => sum + count * (index + 1), 0);
  const factor = 10 ** roundDecimal;
  return Math.round((stars / ratings) * factor) / factor;
}
