import { Platform } from 'react-native';
import { call, delay, put, select } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { setEndpointAttribute } from '@/platform/analytics';
import { checkNotifications, openSettings } from '@/platform/permissions';
import type { NotificationOption } from '@/platform/permissions/types';
import { getFCMToken } from '@/platform/push/getFCMToken';
import { appActionCreators } from '@/state/app/actions';
import { requestNotifications } from '@/state/app/permissionRequests';
import { notificationEnabledSelector, notificationSettingsSelector } from '@/state/app/selectors';
import type { PhoneNotificationSettings } from '@/state/app/types';
import { userIdSelector } from '@/state/auth/selectors';
import { notificationActionCreators } from '@/state/notification/actions';
import { notificationFCMTokenSelector } from '@/state/notification/selectors';
import { userClientActionCreators } from '@/state/userClient/actions';
import { clientIdSelector } from '@/state/userClient/selectors';

/** Time in ms to wait for the phone's registration to load from the cloud. */
const CLIENT_ID_WAIT_MS = 1000;

const OPTIONS: NotificationOption[] = ['alert', 'badge', 'sound'];
const CRITICAL_OPTIONS: NotificationOption[] = [...OPTIONS, 'criticalAlert'];

/** Sends a new push token of this phone to the cloud. */
export function* updateFCMToken() {
  try {
    const notificationToken = yield* call(getFCMToken);
    if (!notificationToken || notificationToken === (yield* select(notificationFCMTokenSelector))) return;
    yield* put(notificationActionCreators.setFCMToken(notificationToken));
    const userId = yield* select(userIdSelector);
    yield* delay(CLIENT_ID_WAIT_MS);
    // Don't send the token if another user has signed in meanwhile.
    if (userId !== (yield* select(userIdSelector))) return;
    const clientId = yield* select(clientIdSelector);
    if (clientId) yield* put(userClientActionCreators.updateUserClient({ clientId, notificationToken }));
  } catch (error) {
    sagaLog.error('updateFCMToken error:', error);
  }
}

function* handleNotificationAnalytics(isEnabled: boolean, { criticalAlert }: PhoneNotificationSettings) {
  try {
    const before = yield* select(notificationSettingsSelector);
    if ((yield* select(notificationEnabledSelector)) !== isEnabled) {
      setEndpointAttribute('push_notifications', isEnabled);
    }
    if (before?.criticalAlert !== criticalAlert) {
      setEndpointAttribute('critical_alerts', Boolean(criticalAlert));
    }
  } catch (error) {
    sagaLog.error('handleNotificationAnalytics error:', error);
  }
}

/** Stores the permissions for notifications in the state. Never shows a dialog. */
export function* checkNotificationPermission() {
  try {
    const { status, settings } = yield* call(checkNotifications);
    const notificationEnabled = status === 'granted';
    yield* call(handleNotificationAnalytics, notificationEnabled, settings);
    yield* put(appActionCreators.setAppState({ notificationEnabled, notificationSettings: settings }));
    if (notificationEnabled) yield* call(updateFCMToken);
  } catch (error) {
    sagaLog.error('checkNotificationPermission error:', error);
  }
}

export function* requestNotificationPermission({
  payload,
}: ReturnType<typeof appActionCreators.requestNotificationPermission>) {
  try {
    yield* call(checkNotificationPermission);
    if (yield* select(notificationEnabledSelector)) return;
    const { status } = yield* call(requestNotifications, OPTIONS);
    if (status === 'granted') yield* call(checkNotificationPermission);
    else if (payload?.shouldOpenSettings) yield* call(openSettings);
  } catch (error) {
    sagaLog.error('requestNotificationPermission error:', error);
  }
}

/**
 * Requests permission for critical alerts, which make a sound even on a muted iPhone. The system asks only once. After
 * that, users can only change it in the phone's settings.
 */
export function* requestCriticalAlertPermission({
  payload,
}: ReturnType<typeof appActionCreators.requestCriticalAlertPermission>) {
  if (Platform.OS !== 'ios') {
    sagaLog.warn('Critical alerts can be requested only on iOS');
    return;
  }
  try {
    const { settings } = yield* call(requestNotifications, CRITICAL_OPTIONS);
    yield* call(checkNotificationPermission);
    if (!settings.criticalAlert && payload?.shouldOpenSettings) yield* call(openSettings);
  } catch (error) {
    sagaLog.error('requestCriticalAlertPermission error:', error);
  }
}
