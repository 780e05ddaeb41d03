import type { DerivedCookState } from './cookState';

/** Kind of state that a cook is in. It decides whether the graph and the sensors can be opened. */
export const CookingStateCategory = {
  Normal: 'normal',
  WarningOrError: 'warningOrError',
  /** The cook waits for the user. */
  ActionRequired: 'actionRequired',
} as const;
export type CookingStateCategory = (typeof CookingStateCategory)[keyof typeof CookingStateCategory];

type Flags = Pick<
  DerivedCookState,
  | 'isSensorFail'
  | 'isOverheat'
  | 'isDisconnected'
  | 'isStart'
  | 'isTapToContinue'
  | 'isCharging'
  | 'isFinished'
> & { showInsertionWarning: boolean };

export function getCookingStateCategory(cook: Flags): CookingStateCategory {
  if (cook.isSensorFail || cook.isOverheat || cook.showInsertionWarning || cook.isDisconnected) {
    return CookingStateCategory.WarningOrError;
  }
  // Ignore a docked probe after the cook: the user may still be reading the summary.
  const isWaiting = !cook.isFinished && (cook.isStart || cook.isTapToContinue || cook.isCharging);
  return isWaiting ? CookingStateCategory.ActionRequired : CookingStateCategory.Normal;
}
