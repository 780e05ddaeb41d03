import { call, select, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { guarded } from '@/state/access/guarded';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { TriggeredNotification } from '@/state/bluetooth/types';
import type { HubSession, SessionId } from '@/state/device/cookReports';
import { isWifiConnectedSelector } from '@/state/device/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

/** Notifications that the phone itself shows of a hub's cooks: plain functions or worker steps. */
export interface CookNotices {
  /** Withdraws one that is still to come. */
  cancelTriggerNotification(id: string): unknown;
  sendLocalNotification(alert: {
    sessionId: SessionId;
    triggeredNotification: TriggeredNotification;
  }): unknown;
  sendNotificationFromWarning(warning: { deviceId: string; globalError: object }): unknown;
  scheduleNotificationFromSession(session: HubSession): unknown;
}

let notices: CookNotices | undefined;

/** Who shows the notifications says so at start-up. */
export function provideCookNotices(provided: CookNotices): void {
  notices = provided;
}

interface Question {
  deviceId: string;
  /** The user's switch for this kind of notification. */
  notificationSetting: keyof NotificationPreferences;
}

/** Whether the phone must alert by itself, because the cloud doesn't hear the hub or can't be heard. */
export function* shouldSendBleOnlyNotification({ deviceId, notificationSetting }: Question) {
  try {
    const settings = yield* select(userNotificationSettingsSelector);
    if (settings[notificationSetting] === false) return false;
    const isOnWifi = yield* select(isWifiConnectedSelector, { deviceId });
    return !isOnWifi || (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
  } catch (error) {
    workerLog.error('shouldSendBleOnlyNotification error:', error);
    return false;
  }
}

/** Shows something of a hub's cook where the cloud won't. */
const notice = guarded(
  'Failed to show a notification of a cook:',
  function* (deviceId: string | undefined, show: (provided: CookNotices) => Generator) {
    if (!deviceId || !notices) return;
    const isNeeded = yield* shouldSendBleOnlyNotification({ deviceId, notificationSetting: 'cooking' });
    if (isNeeded) yield* call(show, notices);
  },
);

interface Warning {
  deviceId?: string;
  /** With its `operating_warning` or `system_alert`. */
  globalError: object;
}

export function* sendWarningNotificationForBleOnly({ deviceId = '', globalError }: Warning) {
  yield* notice(deviceId, function* (provided) {
    yield* call(provided.sendNotificationFromWarning, { deviceId, globalError });
  });
}

interface Report {
  deviceId?: string;
  session: HubSession;
}

/** Puts a cook's next step in the phone's diary, from each report of the cook. */
export function* scheduleSessionNotificationForBleOnly({ deviceId, session }: Report) {
  if (!session.cooking_state_notification_id) return;
  yield* notice(deviceId, function* (provided) {
    yield* call(provided.scheduleNotificationFromSession, session);
  });
}

type Triggered = ReturnType<typeof bluetoothActionCreators.sendBleOnlyLocalNotification>;

export function* sendBleOnlyLocalNotification({ payload }: Triggered) {
  const { deviceId, sessionId, triggeredNotification } = payload;
  if (!sessionId || !triggeredNotification?.notification_id) return;
  yield* notice(deviceId, function* (provided) {
    // The reminder of this step was for a phone that wouldn't hear of it.
    yield* call(provided.cancelTriggerNotification, sessionId);
    yield* call(provided.sendLocalNotification, payload);
  });
}

/** Shows the alerts that hubs send over Bluetooth, and reminds of the next steps of their cooks. */
export function* ownAlertSaga() {
  hubSessionWatchers.add(scheduleSessionNotificationForBleOnly);
  yield* takeEvery(bluetoothActionCreators.sendBleOnlyLocalNotification, sendBleOnlyLocalNotification);
}
