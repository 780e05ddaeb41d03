import { getRemovalTemp } from '@/base/catalogue/heatRemoval';

interface Change {
  target: number;
  newTarget: number;
  /** As it is kept: 0 or none stands for the target. */
  removal: number | undefined;
  /** The user wants the removal to go along. */
  isAdjusted: boolean;
}

/** Where food comes off the heat once its target changes, never above it; nothing where that stays. All in °F. */
export function adjustRemoval({ target, newTarget, isAdjusted, ...kept }: Change): number | undefined {
  const removal = getRemovalTemp({ removal: kept.removal ?? 0, target });
  if (isAdjusted) return newTarget - Math.max(0, target - removal);
  return removal > newTarget ? newTarget : undefined;
}
