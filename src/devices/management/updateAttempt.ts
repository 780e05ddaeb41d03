import { OtaStatus } from '@/base/catalogue/statusCodes';
import { MAX_ALLOWED_TIME_DIFF } from '@/cloud/rest/timeDrift';
import type { PromiseState } from '@/state/access/promiseState';
import type { OtaSession } from '@/state/device/types';

export interface UpdateAttempt {
  /** Start of the attempt in ms, by the phone's clock. */
  begunAt: number;
  /** Start of the previous update, by the clock of the devices service. */
  startedBefore: OtaSession['started_at'];
}

/** Whether the session of the devices service belongs to this attempt, and not to an earlier update. */
function isOfAttempt({ started_at }: OtaSession, { begunAt, startedBefore }: UpdateAttempt): boolean {
  if (!started_at || started_at === startedBefore) return false;
  // Allow for a wrong clock on the phone, by as much as the cloud does.
  return new Date(started_at).getTime() >= begunAt - MAX_ALLOWED_TIME_DIFF;
}

interface Signs {
  request: Pick<PromiseState, 'data' | 'error'>;
  session: OtaSession | undefined;
  attempt: UpdateAttempt | undefined;
}

/**
 * Returns the outcome of an attempt. Undefined if it isn't known yet. Success comes first: if the connection is lost,
 * the request of the app fails although the appliance succeeds.
 */
export function getUpdateOutcome({ request, session, attempt }: Signs): 'success' | 'failure' | undefined {
  const status = session && attempt && isOfAttempt(session, attempt) ? session.ota_status : undefined;
  if (request.data || status === OtaStatus.SUCCESS) return 'success';
  return request.error || status === OtaStatus.FAILED ? 'failure' : undefined;
}
