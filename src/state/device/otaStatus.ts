import { SMART_TOAF_CATEGORY } from '@/base/catalogue/appliances';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { FIRMWARE_UPDATE_TIMEOUT, OtaStatus } from '@/base/catalogue/statusCodes';
import type { DeviceRecord, OtaSession } from './types';

interface Update {
  session: OtaSession | undefined;
  failure: OtaSession | undefined;
  now: number;
}

const endOf = ({ started_at }: OtaSession) =>
  (started_at ? new Date(started_at).getTime() || 0 : 0) + FIRMWARE_UPDATE_TIMEOUT;

/** How an appliance's firmware update stands, if there is one to speak of, and until when (ms) that holds. */
export function judgeOtaSession({ session, failure, now }: Update): {
  status: number | null;
  until?: number;
} {
  if (failure?.ota_status && now < endOf(failure)) {
    return { status: failure.ota_status, until: endOf(failure) };
  }
  const { is_new, ota_status = null } = session ?? {};
  if (!session || !is_new) return { status: null };
  if (ota_status !== OtaStatus.LOADING) return { status: ota_status };
  // An update that never ends must not lock the settings for good.
  return now < endOf(session) ? { status: ota_status, until: endOf(session) } : { status: null };
}

/** What a request for an update that could not be sent left behind. */
export const readOtaFailure = ({ otaState }: Pick<DeviceRecord, 'otaState'>) =>
  (otaState?.error as { ota?: OtaSession } | null | undefined)?.ota;

/**
 * Whether an appliance installs a firmware. It takes no cook then, or forgets it as it restarts. An oven tells so itself; of the others
 * only the app knows.
 */
export function isUpdating(device: DeviceRecord, now = Date.now()): boolean {
  const { category_id, device_state, ota_session: session } = device;
  if (device_state === DeviceState.OTA_IN_PROGRESS) return true;
  if (category_id === SMART_TOAF_CATEGORY) return false;
  return judgeOtaSession({ session, failure: readOtaFailure(device), now }).status === OtaStatus.LOADING;
}
