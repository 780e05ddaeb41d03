interface Change {
  target: number;
  newTarget: number;
  removal: number;
  /** The user wants the removal to go along. */
  isAdjusted: boolean;
}

/** Where food comes off the heat once its target changes; nothing where that stays. All in °F. */
export function adjustRemoval({ target, newTarget, removal, isAdjusted }: Change): number | undefined {
  if (isAdjusted) return newTarget - (target - removal);
  return removal > newTarget ? newTarget : undefined;
}
