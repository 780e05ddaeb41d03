import { ProgressEnum } from '@/base/catalogue/onboardingContent';

/** Returns the states of `count` steps: `progress` if it has that many entries, otherwise the known states. */
export function getStepStates(
  known: readonly ProgressEnum[],
  count = known.length,
  progress: readonly ProgressEnum[] = [],
): readonly ProgressEnum[] {
  if (progress.length === count) return progress;
  return Array.from({ length: count }, (_, index) => known[index] ?? ProgressEnum.Incomplete);
}
