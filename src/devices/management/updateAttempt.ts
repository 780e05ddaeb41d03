import { OtaStatus } from '@/base/catalogue/statusCodes';
import { MAX_ALLOWED_TIME_DIFF } from '@/cloud/rest/timeDrift';
import type { PromiseState } from '@/state/access/promiseState';
import type { OtaSession } from '@/state/device/types';

/** One go at updating an appliance's firmware. */
export interface UpdateAttempt {
  /** By the phone's clock, in ms. */
  begunAt: number;
  /** When the update before it began, by the devices service's clock. */
  startedBefore: OtaSession['started_at'];
}

/** Whether the devices service tells of this attempt, and not of an update from before. */
function isOfAttempt({ started_at }: OtaSession, { begunAt, startedBefore }: UpdateAttempt): boolean {
  if (!started_at || started_at === startedBefore) return false;
  // The phone's clock may be off by as much as the cloud lets pass.
  return new Date(started_at).getTime() >= begunAt - MAX_ALLOWED_TIME_DIFF;
}

interface Signs {
  request: Pick<PromiseState, 'data' | 'error'>;
  session: OtaSession | undefined;
  attempt: UpdateAttempt | undefined;
}

/**
 * How an attempt has ended, as far as one knows. What the app asked for can fail, by a lost connection, while the
 * appliance succeeds: so a success counts first.
 */
export function getUpdateEnd({ request, session, attempt }: Signs): 'success' | 'failure' | undefined {
  const status = session && attempt && isOfAttempt(session, attempt) ? session.ota_status : undefined;
  if (request.data || status === OtaStatus.SUCCESS) return 'success';
  return request.error || status === OtaStatus.FAILED ? 'failure' : undefined;
}
