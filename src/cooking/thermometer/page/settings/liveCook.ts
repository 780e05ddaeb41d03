/*
 * Describes the cook that the settings hooks work on; target and rule lists may be undefined until
 * reported.
 */
import type { CookingStateNotification } from '@/state/device/cookReports';

export interface LiveCook {
  deviceId: string;
  sessionId: string;
  /** In °F. */
  targetTemp: number | undefined;
  cookingStateNotifications: readonly CookingStateNotification[] | undefined;
  sessionNotifications: readonly CookingStateNotification[] | undefined;
  isFinished: boolean;
}
