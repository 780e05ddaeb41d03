import { getRemovalTemp } from '@/base/catalogue/heatRemoval';

interface Change {
  target: number;
  newTarget: number;
  /** Temperature at which the food comes off the heat. 0 or undefined means: at the target. */
  removal: number | undefined;
  /** Whether the user wants the removal temperature to change together with the target. */
  isAdjusted: boolean;
}

/**
 * Returns the temperature at which food comes off the heat after its target has changed, in °F. It is never above the
 * new target. Undefined if it doesn't change.
 */
export function adjustRemovalTemp({ target, newTarget, isAdjusted, ...kept }: Change): number | undefined {
  const removal = getRemovalTemp({ removal: kept.removal ?? 0, target });
  if (isAdjusted) return newTarget - Math.max(0, target - removal);
  return removal > newTarget ? newTarget : undefined;
}
