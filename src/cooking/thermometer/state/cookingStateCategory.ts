import type { CookJudgement } from './cookState';

/** What a cook's page is for at the moment: it decides whether the graph and the sensors can be opened. */
export const CookingStateCategory = {
  Normal: 'normal',
  WarningOrError: 'warningOrError',
  /** The cook waits for the user. */
  ActionRequired: 'actionRequired',
} as const;
export type CookingStateCategory = (typeof CookingStateCategory)[keyof typeof CookingStateCategory];

type Flags = Pick<
  CookJudgement,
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
  // After a cook the probe goes back to its dock, and its summary is read.
  const isWaiting = !cook.isFinished && (cook.isStart || cook.isTapToContinue || cook.isCharging);
  return isWaiting ? CookingStateCategory.ActionRequired : CookingStateCategory.Normal;
}
