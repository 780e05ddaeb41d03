import { hasSameValues } from '@/base/fieldChanges';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import { isDockedSelector } from '@/state/device/docks';
import { probeInternalTempSelector, probeSelector } from '@/state/device/probeSelectors';
import {
  recordedInternalTempSelector,
  recordedIsInsertionWarningDismissedSelector,
} from '@/state/device/selectors';
import { cookConnectionSelector } from '@/state/process/cookConnection';
import { getNotificationTimer } from '@/state/process/readAlertRules';
import { deletedProcessesSelector, sessionDetailBySessionIdSelector } from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';

/** A probe's cook. Without a session id, only the probe is known. */
export interface ProbeCook {
  deviceId: string;
  probeAddress: string;
  sessionId: string | undefined;
}

/** What a probe reports about itself. */
export function selectProbeState(state: RootState, { deviceId, probeAddress }: Omit<ProbeCook, 'sessionId'>) {
  const probe = probeSelector(state, { probeAddress });
  return {
    isSensorFail: !!probe?.is_sensor_fail,
    isOverheat: !!probe?.is_overheat,
    isDocked: isDockedSelector(state, { deviceId, probeAddress }),
    batteryLevel: probe?.battery_level ?? 0,
    internalTemp: probeInternalTempSelector(state, { probeAddress }),
  };
}

/**
 * Returns what is known about a cook from sources other than its reports and the probe. The values only change if
 * something changes for this cook.
 */
export function selectCookContext(state: RootState, { deviceId, probeAddress, sessionId }: ProbeCook) {
  const recorded = { recordedDataId: sessionId };
  const detail = sessionDetailBySessionIdSelector(state, { sessionId });
  return {
    link: cookConnectionSelector(state, { deviceId, probeAddress }),
    hasTimeDrift: hasTimeDriftSelector(state),
    isEndedHere: !!sessionId && deletedProcessesSelector(state).includes(sessionId),
    showCookSummary: !!detail?.showCookSummary,
    isLeftOnHeat: !!detail?.isOnHeat,
    outcome: detail?.fate,
    lastInternalTemp: detail?.internalTemp,
    recordedInternalTemp: recordedInternalTempSelector(state, recorded),
    isInsertionWarningDismissed: recordedIsInsertionWarningDismissedSelector(state, recorded),
  };
}

/**
 * Returns the seconds until the hub's next alert, as of the cook's last report, if that alert depends on a time and not
 * on a temperature.
 */
export function getTimeToNextAlert(process: HubProcess | undefined): number | undefined {
  const { cooking_state_notifications: cookingStateNotifications, state_notification: state } = process ?? {};
  const notificationId = state?.notification_id;
  return getNotificationTimer({ notificationId, cookingStateNotifications }) && state?.remaining_time;
}

/** Values that change with every report, but don't affect what the app shows of a cook. */
const ignoredValues = { timestamp: 0, total_elapsed_time: 0, ambient_temp: 0 } satisfies HubProcess;

/** Whether nothing has changed that the app shows of a cook. This prevents rendering with every report. */
export function isCookUnchanged(before: HubProcess | undefined, now: HubProcess | undefined): boolean {
  if (before === now) return true;
  // Count each report with a remaining time as a change, because the countdown starts again from each report.
  if (!before || !now || getTimeToNextAlert(now)) return false;
  const previousValues: HubProcess = { ...before, ...ignoredValues };
  const currentValues: HubProcess = { ...now, ...ignoredValues };
  return hasSameValues(previousValues, currentValues) && hasSameValues(currentValues, previousValues);
}
