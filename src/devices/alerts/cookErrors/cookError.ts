import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { getOutcomeExpiry, isCookTimeOver } from '@/devices/cooks/tracking/expectedEnd';
import { modelNumberSelector } from '@/state/device/selectors';
import { CookConnection, cookConnectionSelector, isCookDisconnected } from '@/state/process/cookConnection';
import { getProbeWarning } from '@/state/process/cookEnd';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { RootState } from '@/state/slices';
import { getCookingErrorType, getThermometerErrorType } from './errorTypes';

/**
 * Time in ms that a connection must be lost before the user is informed. Shorter interruptions occur whenever the app
 * renews its own connection.
 */
export const DISCONNECTION_GRACE_MS = 12_000;

/** Returns the error of a cook, and the data that the drawer about this error needs. */
export function getCookError(state: RootState, sessionId: string) {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  const { deviceId, type } = process ?? {};
  const model = modelNumberSelector(state, { deviceId });
  if (thermometerTypes.includes(model)) {
    return {
      errorType: getThermometerErrorType({ operatingWarning: process && getProbeWarning(process) }),
      probeAddress: process?.probe_address,
    };
  }
  if (!smartToafTypes.includes(model)) return {};
  const session = process?.cookingSessions?.[0];
  // Return no error if the oven has no cook. `process` may belong to a recipe, which continues after its cook has
  // ended.
  if (!session) return {};
  const link = cookConnectionSelector(state, { deviceId });
  const { operating_warning: operatingWarning, local_ack_timer: localAckTimer } = session;
  const errorType = getCookingErrorType({
    operatingWarning,
    operatingError: session.operating_error,
    // While the phone has no network, the oven counts as connected. `offlinePhone.ts` notifies the user when the food
    // should be done.
    isConnected: !isCookDisconnected(link) || link === CookConnection.PhoneOffline,
    probeStatus: session.probe_status as number | undefined,
    // Show a drawer while the oven waits for a confirmation on its own screen. Without the drawer, the user might miss
    // that, and the cook would end.
    showLocalAckRequired: operatingWarning === OPERATING_WARNING.IDLE_WARNING && !!localAckTimer,
    localAckTimer,
  });
  return {
    errorType,
    probeAddress: session.settings?.probe?.probe_address,
    deviceId,
    type,
    operatingError: session.operating_error,
    stateReason: session.state_reason,
  };
}

/**
 * Whether the user should be informed that a cook is disconnected. False if the planned end has passed, or if the
 * outcome no longer matters: the user may have unplugged the oven after the meal.
 */
export function shouldShowDisconnection(state: RootState, sessionId: string, now: number): boolean {
  const process = uniqueProcessSelector(state, { processId: sessionId });
  return !!process && !isCookTimeOver(state, process, now) && now < getOutcomeExpiry(state, process, now);
}
