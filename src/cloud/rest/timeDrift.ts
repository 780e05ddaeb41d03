import { put, select } from 'typed-redux-saga';
import { systemLog } from '@/base/log';
import { sentryCaptureMessage } from '@/platform/crashReporting';
import { appActionCreators } from '@/state/app/actions';
import { hasTimeDriftSelector } from '@/state/app/selectors';
import type { HttpResponse } from './http';

/**
 * Largest accepted difference between the clocks, in ms. Above it, the message broker rejects the phone's signatures.
 */
export const MAX_ALLOWED_TIME_DIFF = 5 * 60_000;

/** Updates the clock warning from the server's time in a response. */
export function* checkTimeDrift({ timeData }: HttpResponse) {
  try {
    const hadTimeDrift = yield* select(hasTimeDriftSelector);
    const { clientStart = 0, clientEnd = 0, timeDiff = 0 } = timeData ?? {};
    // Ignore a response that took this long: the phone was asleep, or its clock was changed. So it is unknown when the
    // server responded.
    if (Math.abs(clientEnd - clientStart) > MAX_ALLOWED_TIME_DIFF) return;
    const hasTimeDrift = timeDiff > MAX_ALLOWED_TIME_DIFF;
    if (hasTimeDrift === hadTimeDrift) return;
    yield* put(appActionCreators.setHasTimeDrift(hasTimeDrift));
    if (hasTimeDrift) sentryCaptureMessage('Time drift detected');
  } catch (error) {
    systemLog.error('checkTimeDrift failed:', error);
  }
}
