import { put, select } from 'typed-redux-saga';
import { systemLog } from '@/base/log';
import { sentryCaptureMessage } from '@/platform/crashReporting';
import { appActionCreators } from '@/state/app/actions';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import type { HttpResponse } from './http';

/** The message broker refuses signatures of phones whose clock is further off. */
export const MAX_ALLOWED_TIME_DIFF = 5 * 60_000;

/** Keeps the clock warning in step with what an answer tells of the server's time. */
export function* checkTimeDrift({ timeData }: HttpResponse) {
  try {
    const hadTimeDrift = yield* select(hasTimeDriftSelector);
    const { clientStart = 0, clientEnd = 0, timeDiff = 0 } = timeData ?? {};
    // The phone has slept meanwhile, or was given another time: nobody knows when in between the server answered.
    if (Math.abs(clientEnd - clientStart) > MAX_ALLOWED_TIME_DIFF) return;
    const hasTimeDrift = timeDiff > MAX_ALLOWED_TIME_DIFF;
    if (hasTimeDrift === hadTimeDrift) return;
    yield* put(appActionCreators.setHasTimeDrift(hasTimeDrift));
    if (hasTimeDrift) sentryCaptureMessage('Time drift detected');
  } catch (error) {
    systemLog.error('checkTimeDrift failed:', error);
  }
}
