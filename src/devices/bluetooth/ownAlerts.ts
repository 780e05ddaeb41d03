import { call, delay, race, select, take, takeEvery } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import {
  cancelTriggerNotification,
  scheduleNotificationFromSession,
  sendLocalNotification,
  sendNotificationFromWarning,
  withdrawReminder,
} from '@/devices/alerts/notices/cookNotices';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import type { HubSession, SessionId } from '@/state/device/cookReports';
import { isWifiConnectedSelector } from '@/state/device/selectors';
import type { ApplianceAlert } from '@/state/globalError/types';
import { isInternetReachableSelector } from '@/state/network/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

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
    // The link to the cloud takes a while to notice that the network has gone.
    const isOffline = (yield* select(isInternetReachableSelector)) === false;
    return !isOnWifi || isOffline || (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
  } catch (error) {
    workerLog.error('shouldSendBleOnlyNotification error:', error);
    return false;
  }
}

/** Whether to tell of a hub's cook, because the cloud won't. */
const isOurs = (deviceId: string) =>
  shouldSendBleOnlyNotification({ deviceId, notificationSetting: 'cooking' });

interface Warning {
  deviceId?: string;
  /** With its `operating_warning` or `system_alert`. */
  globalError: ApplianceAlert;
}

export function* sendWarningNotificationForBleOnly({ deviceId, globalError }: Warning) {
  if (deviceId && (yield* isOurs(deviceId))) yield* sendNotificationFromWarning({ deviceId, globalError });
}

interface Report {
  deviceId?: string;
  session: HubSession;
}

/** Puts a cook's next step in the phone's diary, from each report of the cook, for as long as the cloud won't tell. */
export function* scheduleSessionNotificationForBleOnly({ deviceId, session }: Report) {
  const { session_id: sessionId, cooking_state_notification_id: ruleId } = session;
  if (!deviceId || !sessionId || !ruleId) return;
  if (yield* isOurs(deviceId)) yield* scheduleNotificationFromSession(session);
  else yield* withdrawReminder(sessionId);
}

/** A hub tells the rules of a cook that somebody else has started one by one, and its first alert may be faster. */
const RULES_LIMIT_MS = 60_000;

function* awaitRule(sessionId: SessionId, notificationId: unknown) {
  function* isKnown() {
    const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
    const rules = [cook?.cooking_state_notifications, cook?.session_notifications].flatMap(
      (list) => list ?? [],
    );
    return rules.some(({ notification_id }) => notification_id === notificationId);
  }
  function* follow() {
    while (!(yield* isKnown())) {
      yield* take([processActionCreators.startProcessSuccess, processActionCreators.updateUniqueProcess]);
    }
  }
  if (!(yield* isKnown())) yield* race({ known: call(follow), timeout: delay(RULES_LIMIT_MS) });
}

type Triggered = ReturnType<typeof bluetoothActionCreators.sendBleOnlyLocalNotification>;

export function* sendBleOnlyLocalNotification({ payload }: Triggered) {
  const { deviceId, sessionId, triggeredNotification } = payload;
  if (!deviceId || !sessionId || !triggeredNotification?.notification_id) return;
  if (!(yield* isOurs(deviceId))) return;
  yield* awaitRule(sessionId, triggeredNotification.notification_id);
  // At once: the cook may end with this alert, and nothing would be known of it any more.
  yield* sendLocalNotification(payload);
  // The reminder of this step was for a phone that wouldn't hear of it.
  yield* call(cancelTriggerNotification, sessionId);
}

/** Shows the alerts that hubs send over Bluetooth, and reminds of the next steps of their cooks. */
export function* ownAlertSaga() {
  hubSessionWatchers.add(scheduleSessionNotificationForBleOnly);
  yield* takeEvery(bluetoothActionCreators.sendBleOnlyLocalNotification, sendBleOnlyLocalNotification);
}
