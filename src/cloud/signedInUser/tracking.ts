import { call } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { logEvent, setUserAttribute } from '@/platform/analytics';
import { appAnalytics } from '@/platform/appAnalytics';
import { sentrySetUser } from '@/platform/crashReporting';

interface AccountEvent {
  userId: string;
  email?: string;
  event: 'log_in_success' | 'sign_up_success';
}

/** Says whose app this is from now on. */
export function* trackUser({ userId, email, event }: AccountEvent) {
  try {
    // Not waited for, as it may have to load its service first.
    appAnalytics.analyticsSetUserId(userId);
    yield* call(setUserAttribute, 'user_id', userId);
    yield* call(logEvent, `user.account.${event}`);
    yield* call(sentrySetUser, { user_id: userId, email });
  } catch (error) {
    workerLog.error(`trackUser ${event} error:`, error);
  }
}

/** What is done from now on is nobody's, as the next account begins on the same phone. */
export function untrackUser(): void {
  appAnalytics.analyticsSetUserId(null);
  setUserAttribute('user_id', '');
  sentrySetUser(null);
}
