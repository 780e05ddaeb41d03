interface Change {
  target: number;
  newTarget: number;
  removal: number;
  /** The user wants the removal to go along. */
  isAdjusted: boolean;
}

/** Where food comes off the heat once its target changes, never above it; nothing where that stays. All in °F. */
export function adjustRemoval({ target, newTarget, removal, isAdjusted }: Change): number | undefined {
  if (isAdjusted) return newTarget - Math.max(0, target - removal);
  return removal > newTarget ? newTarget : undefined;
}
