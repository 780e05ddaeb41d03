import { hasTimeDriftSelector } from '@/state/app/selectors';
import { probeSelector } from '@/state/device/probeSelectors';
import { isHubReachableSelector } from '@/state/device/reachability';
import {
  deviceDockedListSelector,
  deviceSelector,
  recordedInternalTempSelector,
  recordedIsInsertionWarningDismissedSelector,
} from '@/state/device/selectors';
import { isInternetReachableSelector } from '@/state/network/selectors';
import {
  deletedProcessesSelector,
  sessionDetailBySessionIdSelector,
  uniqueProcessSelector,
} from '@/state/process/selectors';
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
    isActive: !!probe?.is_active,
    isDocked: !!probe?.dock_number && deviceDockedListSelector(state, { deviceId }).includes(probeAddress),
    batteryLevel: probe?.battery_level ?? 0,
    internalTemp: probe?.internal_temp,
  };
}

/** What is known beside the probe. Equal in all members while nothing has changed for this cook. */
export function selectCookFacts(state: RootState, { deviceId, sessionId }: ProbeCook) {
  const recorded = { recordedDataId: sessionId };
  const detail = sessionDetailBySessionIdSelector(state, { sessionId });
  const hub = deviceSelector(state, { deviceId }) ?? {};
  return {
    isHubReachable: isHubReachableSelector(state, { deviceId }),
    isHubOnWifi: !!hub.is_wifi_connected,
    isInternetReachable: isInternetReachableSelector(state) === true,
    hasTimeDrift: hasTimeDriftSelector(state),
    process: uniqueProcessSelector(state, { processId: sessionId }),
    isEndedHere: !!sessionId && deletedProcessesSelector(state).includes(sessionId),
    showCookSummary: !!detail?.showCookSummary,
    lastInternalTemp: detail?.internalTemp,
    recordedInternalTemp: recordedInternalTempSelector(state, recorded),
    isInsertionWarningDismissed: recordedIsInsertionWarningDismissedSelector(state, recorded),
  };
}
