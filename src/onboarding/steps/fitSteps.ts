import { ProgressEnum } from '@/base/catalogue/onboardingContent';

/** The states of `count` steps: the given ones when they are as many, else what is known of each step. */
export function fitSteps(
  known: readonly ProgressEnum[],
  count = known.length,
  progress: readonly ProgressEnum[] = [],
): readonly ProgressEnum[] {
  if (progress.length === count) return progress;
  return Array.from({ length: count }, (_, index) => known[index] ?? ProgressEnum.Incomplete);
}
