import { hasFields } from '@/base/fieldChanges';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { isDockedSelector } from '@/state/device/docks';
import { probeInternalTempSelector, probeSelector } from '@/state/device/probeSelectors';
import {
  recordedInternalTempSelector,
  recordedIsInsertionWarningDismissedSelector,
} from '@/state/device/selectors';
import { cookLinkSelector } from '@/state/process/heard';
import { getNotificationTimer } from '@/state/process/readAlertRules';
import { deletedProcessesSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/** One probe's cook. Without a session there is nothing of a cook, only the probe. */
export interface ProbeCook {
  /** The hub. */
  deviceId: string;
  probeAddress: string;
  sessionId: string | undefined;
}

/** What a probe says of itself. */
export function selectProbeFacts(state: RootState, { deviceId, probeAddress }: Omit<ProbeCook, 'sessionId'>) {
  const probe = probeSelector(state, { probeAddress });
  return {
    isSensorFail: !!probe?.is_sensor_fail,
    isOverheat: !!probe?.is_overheat,
    isDocked: isDockedSelector(state, { deviceId, probeAddress }),
    batteryLevel: probe?.battery_level ?? 0,
    internalTemp: probeInternalTempSelector(state, { probeAddress }),
  };
}

/** What is known beside the probe and the cook's reports. Equal in all members while nothing has changed for this cook. */
export function selectCookFacts(state: RootState, { deviceId, probeAddress, sessionId }: ProbeCook) {
  const recorded = { recordedDataId: sessionId };
  const detail = sessionDetailBySessionIdSelector(state, { sessionId });
  return {
    link: cookLinkSelector(state, { deviceId, probeAddress }),
    hasTimeDrift: hasTimeDriftSelector(state),
    isEndedHere: !!sessionId && deletedProcessesSelector(state).includes(sessionId),
    showCookSummary: !!detail?.showCookSummary,
    isLeftOnHeat: !!detail?.isOnHeat,
    fate: detail?.fate,
    lastInternalTemp: detail?.internalTemp,
    recordedInternalTemp: recordedInternalTempSelector(state, recorded),
    isInsertionWarningDismissed: recordedIsInsertionWarningDismissedSelector(state, recorded),
  };
}

/** What a hub's alert goes by when that is a time: the seconds that are left, as of the cook's last report. */
export function getTimeLeft(process: CookProcess | undefined): number | undefined {
  const { cooking_state_notifications: cookingStateNotifications, state_notification: state } = process ?? {};
  const notificationId = state?.notification_id;
  return getNotificationTimer({ notificationId, cookingStateNotifications }) && state?.remaining_time;
}

/** What each of a hub's reports tells anew, and nothing that is said of a cook goes by. */
const restless = { timestamp: 0, total_elapsed_time: 0, ambient_temp: 0 } satisfies CookProcess;

/** Whether all that is said of a probe's cook is still the same, so that not every report draws it anew. */
export function isSameCook(before: CookProcess | undefined, now: CookProcess | undefined): boolean {
  if (before === now) return true;
  // A time that is left runs from the report on.
  if (!before || !now || getTimeLeft(now)) return false;
  const then: CookProcess = { ...before, ...restless };
  const since: CookProcess = { ...now, ...restless };
  return hasFields(then, since) && hasFields(since, then);
}
