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
    const hasTimeDrift = (timeData?.timeDiff ?? 0) > MAX_ALLOWED_TIME_DIFF;
    if (hasTimeDrift === hadTimeDrift) return;
    yield* put(appActionCreators.setHasTimeDrift(hasTimeDrift));
    if (hasTimeDrift) sentryCaptureMessage('Time drift detected');
  } catch (error) {
    systemLog.error('checkTimeDrift failed:', error);
  }
}
