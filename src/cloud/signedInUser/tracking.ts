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

/** Assigns later events and crash reports to this user. */
export function* trackUser({ userId, email, event }: AccountEvent) {
  try {
    // Don't wait for the user id to be set, because the analytics service may have to load first.
    appAnalytics.analyticsSetUserId(userId);
    yield* call(setUserAttribute, 'user_id', userId);
    yield* call(logEvent, `user.account.${event}`);
    yield* call(sentrySetUser, { user_id: userId, email });
  } catch (error) {
    workerLog.error(`trackUser ${event} error:`, error);
  }
}

/** Assigns later events and crash reports to no user, until the next account signs in. */
export function untrackUser(): void {
  appAnalytics.analyticsSetUserId(null);
  setUserAttribute('user_id', '');
  sentrySetUser(null);
}
