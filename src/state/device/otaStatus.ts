import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { FIRMWARE_UPDATE_TIMEOUT, OtaStatus } from '@/base/catalogue/statusCodes';
import type { DeviceRecord, OtaSession } from './types';

interface Update {
  session: OtaSession | undefined;
  failure: OtaSession | undefined;
  now: number;
}

const getTimeoutTime = ({ started_at }: OtaSession) =>
  (started_at ? new Date(started_at).getTime() || 0 : 0) + FIRMWARE_UPDATE_TIMEOUT;

/**
 * Returns the status of an appliance's firmware update, or null if there is none to show. The status is valid until
 * `until`, in ms.
 */
export function getOtaStatus({ session, failure, now }: Update): {
  status: number | null;
  until?: number;
} {
  if (failure?.ota_status && now < getTimeoutTime(failure)) {
    return { status: failure.ota_status, until: getTimeoutTime(failure) };
  }
  const { is_new, ota_status = null } = session ?? {};
  if (!session || !is_new) return { status: null };
  if (ota_status !== OtaStatus.LOADING) return { status: ota_status };
  // Ignore updates that have timed out. An update that never ends would lock the appliance's settings for ever.
  return now < getTimeoutTime(session)
    ? { status: ota_status, until: getTimeoutTime(session) }
    : { status: null };
}

/** Returns the failure of an update request that couldn't be sent. */
export const readOtaFailure = ({ otaState }: Pick<DeviceRecord, 'otaState'>) =>
  (otaState?.error as { ota?: OtaSession } | null | undefined)?.ota;

/**
 * Whether an appliance is installing firmware. During that time it refuses new cooks, and a running cook is lost when
 * it restarts. Ovens report the installation themselves. For other appliances, only the app's record of the update
 * shows it.
 */
export function isUpdatingFirmware(device: DeviceRecord, now = Date.now()): boolean {
  const { category_id, device_state, ota_session: session } = device;
  if (device_state === DeviceState.OTA_IN_PROGRESS) return true;
  if (category_id === SMART_TOAF_CATEGORY) return false;
  return getOtaStatus({ session, failure: readOtaFailure(device), now }).status === OtaStatus.LOADING;
}
