import { FIRMWARE_UPDATE_TIMEOUT, OtaStatus } from '@/base/catalogue/statusCodes';
import type { OtaSession } from './types';

interface Update {
  session: OtaSession | undefined;
  /** What a request for an update that could not be sent left behind. */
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
