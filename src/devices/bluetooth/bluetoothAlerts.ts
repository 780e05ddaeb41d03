import { isAnyOf, type UnknownAction } from '@reduxjs/toolkit';
import {
  call,
  cancel,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  take,
  takeEvery,
} from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { HUB_REPORT_INTERVAL_MS, OFFLINE_AFTER_MS } from '@/base/catalogue/reportIntervals';
import { workerLog } from '@/base/log';
import {
  cancelCookReminders,
  cancelTriggerNotification,
  handleClockChange,
  scheduleNotificationFromSession,
  sendLocalNotification,
  sendNotificationFromWarning,
} from '@/devices/alerts/notices/cookNotices';
import { getOutcomeExpiry } from '@/devices/cooks/tracking/expectedEnd';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { resolveCookOutcome } from '@/devices/cooks/tracking/resolveCookOutcome';
import { getLastRefreshAt } from '@/devices/iot/lastRefresh';
import { keepClientAlive } from '@/devices/iot/ping';
import { awaitCloudReport } from '@/devices/management/wifiCheck';
import { waitForForeground } from '@/platform/appState/waitForForeground';
import { clockChanged } from '@/state/access/clock';
import { matchReports } from '@/state/access/matchReports';
import { saveStateNow } from '@/state/access/saveStateNow';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { pendingAlertsSelector } from '@/state/bluetooth/selectors';
import type { ReceivedAlert } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification, HubSession, SessionId } from '@/state/device/cookReports';
import { isWifiConnectedSelector, recordedDataSelector } from '@/state/device/selectors';
import type { ApplianceAlert, ProbeWarning } from '@/state/globalError/types';
import { networkActionCreators } from '@/state/network/actions';
import { netInfoSelector } from '@/state/network/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getProbeWarning } from '@/state/process/cookEnd';
import { alarmingOutcomes } from '@/state/process/cookOutcome';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

interface NotificationParams {
  deviceId: string;
  /** Name of the user's setting that allows this kind of notification. */
  notificationSetting: keyof NotificationPreferences;
}

const isDisabledByUser = (state: RootState, setting: NotificationParams['notificationSetting']) =>
  userNotificationSettingsSelector(state)[setting] === false;

/** Whether the cloud can't notify this phone: the hub isn't connected to the cloud, or the phone has no internet. */
const isCutOff = (state: RootState, { deviceId }: Pick<NotificationParams, 'deviceId'>) =>
  !isWifiConnectedSelector(state, { deviceId }) || netInfoSelector(state).isInternetReachable === false;

/**
 * Whether the phone must show a notification itself, because the hub or the phone has lost the connection to the cloud.
 * False if the user has turned off such notifications.
 */
export function* shouldSendBleOnlyNotification({ deviceId, notificationSetting }: NotificationParams) {
  try {
    if (yield* select(isDisabledByUser, notificationSetting)) return false;
    // Also check the network, because the connection to the cloud only closes a while after the network has gone.
    const isUnreached = yield* select(isCutOff, { deviceId });
    return isUnreached || (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
  } catch (error) {
    workerLog.error('shouldSendBleOnlyNotification error:', error);
    return false;
  }
}

/** Whether the phone must show the notifications of a hub's cooks itself. */
const isNotifiedByPhone = (deviceId: string) =>
  shouldSendBleOnlyNotification({ deviceId, notificationSetting: 'cooking' });

interface Warning {
  deviceId?: string;
  /** Contains `operating_warning` or `system_alert`. */
  globalError: ApplianceAlert;
}

/** Whether to skip a probe's warning. Hubs also send one when the user pulls the probe out to carve the food. */
function isNeedless(state: RootState, { operating_warning, session_id }: ProbeWarning): boolean {
  const cook = uniqueProcessSelector(state, { processId: session_id });
  return !!cook && !!operating_warning && !getProbeWarning({ ...cook, operating_warning });
}

export function* sendWarningNotificationForBleOnly({ deviceId, globalError }: Warning) {
  if (!deviceId || !(yield* isNotifiedByPhone(deviceId)) || (yield* select(isNeedless, globalError))) return;
  yield* sendNotificationFromWarning({ deviceId, globalError });
}

interface Report {
  deviceId?: string;
  session: HubSession;
  isListed?: boolean;
}

/**
 * Runs for each report of a cook. Schedules a notification for the cook's next step if the cloud can't send one.
 * Otherwise cancels the scheduled notification.
 */
export function* scheduleSessionNotificationForBleOnly({ deviceId, session }: Report) {
  const { session_id: sessionId, cooking_state_notification_id: ruleId } = session;
  if (!deviceId || !sessionId || !ruleId) return;
  if (yield* isNotifiedByPhone(deviceId)) yield* scheduleNotificationFromSession(session);
  else yield* cancelCookReminders(sessionId);
}

/** After this time without a report, a cook of unknown duration gets no reminder any more. */
const REMINDER_LIMIT_MS = 12 * 3_600_000;

/** Returns a hub's last report of a cook. Undefined if there is nothing left to remind the user of. */
function getLastReport([sessionId, cook]: [string, HubProcess], ageMs: number): HubSession | undefined {
  const { state_notification, remaining_cooking_time } = cook;
  const remaining_time = state_notification?.remaining_time;
  if (!remaining_time || (ageMs > REMINDER_LIMIT_MS && !isKnownTime(remaining_time))) return undefined;
  return {
    session_id: sessionId,
    cooking_state_notification_id: state_notification?.notification_id,
    cooking_state_is_running: state_notification?.is_running,
    remaining_time,
    remaining_cooking_time,
  };
}

const { addPendingAlert, removePendingAlerts } = bluetoothActionCreators;
const { updateDevice } = deviceActionCreators;
const { setWifiState } = wifiActionCreators;
const { setNetInfo } = networkActionCreators;

/** Whether reminders may have to be scheduled: a hub or the phone has lost the cloud, or the phone's clock was set. */
const isLoss = (action: unknown): action is UnknownAction =>
  clockChanged.match(action) ||
  (updateDevice.match(action) && action.payload.device?.is_wifi_connected === 0) ||
  (setWifiState.match(action) && action.payload.clientStatus === ClientStatus.DISCONNECTED);

/**
 * When the connection to the cloud is lost, schedules reminders for the running cooks, based on their last reports.
 * Before that, no reminders are scheduled on the phone, because the cloud sends the notifications.
 */
function* scheduleOfflineReminders() {
  const lastReports = new Map<string, number | undefined>();
  yield* takeEvery(isLoss, function* () {
    for (const entry of Object.entries(yield* select(uniqueProcessesSelector))) {
      const [sessionId, { deviceId, model_number = '', timestamp }] = entry;
      if (!deviceId || !thermometerTypes.includes(model_number)) continue;
      if (!(yield* isNotifiedByPhone(deviceId)) || lastReports.get(sessionId) === timestamp) continue;
      lastReports.set(sessionId, timestamp);
      const ageMs = timestamp ? Math.max(0, Date.now() - timestamp) : 0;
      const session = getLastReport(entry, ageMs);
      if (session) yield* scheduleNotificationFromSession(session, ageMs / 1000);
    }
  });
}

const isRule = (id: unknown) => (rule: CookingStateNotification) => rule.notification_id === String(id);

function* showAlert(alert: ReceivedAlert, cook: HubProcess) {
  yield* sendLocalNotification(alert, cook);
  const { sessionId: id, heardAt: toldAlertAt } = alert;
  yield* put(deviceActionCreators.registerRecordedData({ id, data: { toldAlertAt } }));
  // Cancel the reminder that was scheduled for this step: the alert replaces it.
  yield* call(cancelTriggerNotification, alert.sessionId);
}

/** Whether the phone has the alert's rule, which determines the text. */
function hasAlertRule(cook: HubProcess, { triggeredNotification }: ReceivedAlert): boolean {
  const isAlert = isRule(triggeredNotification.notification_id);
  return [cook.cooking_state_notifications, cook.session_notifications].some((rules) => rules?.some(isAlert));
}

/** Index of the cook's current step. Below 0 if it isn't known yet. */
const getStepIndex = ({ cooking_state_notifications: steps = [], state_notification }: HubProcess) =>
  steps.findIndex(isRule(state_notification?.notification_id));

/**
 * Whether the user has already done what an alert asks for. The cook is then past the next step, or that step has
 * waited for the user and is now running.
 */
function hasUserResponded(cook: HubProcess, { triggeredNotification }: ReceivedAlert): boolean {
  const { cooking_state_notifications: steps = [], state_notification } = cook;
  const alert = steps.findIndex(isRule(triggeredNotification.notification_id));
  if (alert < 0) return false;
  const current = getStepIndex(cook);
  const hasWaited = !!steps[alert + 1]?.trigger_start;
  return current > alert + 1 || (current > alert && hasWaited && !!state_notification?.is_running);
}

const keyOf = ({ sessionId, triggeredNotification }: ReceivedAlert) =>
  `${sessionId} ${triggeredNotification.notification_id}`;

/**
 * Returns the IDs of a cook's alerts that this phone has received from hubs. The phone has shown them, or left them to
 * the cloud.
 */
const receivedAlertIdsSelector = (state: RootState, { sessionId }: ReceivedAlert) =>
  recordedDataSelector(state, { recordedDataId: sessionId })?.heardAlerts ?? [];

function* storeReceived(alert: ReceivedAlert, isReceived: boolean) {
  const { notification_id: id = '' } = alert.triggeredNotification;
  const others = (yield* select(receivedAlertIdsSelector, alert)).filter((other) => other !== id);
  const data = { heardAlerts: isReceived ? [...others, id] : others };
  yield* put(deviceActionCreators.registerRecordedData({ id: alert.sessionId, data }));
}

/**
 * Shows an alert about the air around the food that this phone has missed, if the air is still too hot or too cold.
 * Hubs send such an alert only once, but report on request whether its cause persists. Once the cause is gone, the
 * alert is forgotten, so that it can be shown again later.
 */
export function* showMissedAlert(alert: ReceivedAlert, isCausePresent: boolean) {
  const { notification_id: id = '' } = alert.triggeredNotification;
  const isReceived = (yield* select(receivedAlertIdsSelector, alert)).includes(id);
  if (isReceived === isCausePresent) return;
  if (isReceived) yield* storeReceived(alert, false);
  else yield* put(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
}

type LastStep = Pick<HubProcess, 'state_notification' | 'timestamp'>;

/** Returns the last alert that a hub must have sent since an earlier report of the cook, if any. */
function findPassedAlert(cook: HubProcess, { state_notification: before }: LastStep) {
  const { cooking_state_notifications: steps = [], state_notification: now } = cook;
  const from = steps.findIndex(isRule(before?.notification_id));
  const current = getStepIndex(cook);
  if (from < 0 || current < 0) return undefined;
  const isLast = current === steps.length - 1;
  // Whether the current step has begun. A step that waits for the user hasn't. After the last step has ended, the hub
  // still reports it as the current one.
  const hasBegun = from === current ? before?.is_running : !steps[current]?.trigger_start;
  const isOver = isLast && hasBegun && !now?.is_running;
  const passedSteps = steps.slice(from, isOver ? undefined : current);
  // Skip the rule that closes a cook. It has no category, and doesn't alert.
  return passedSteps.findLast(({ notification_category }) => notification_category != null);
}

/** The step of each cook in its hub's last report, and the time of that report. */
const lastSteps = new Map<string, LastStep>();

function shiftLastSteps(changeMs: number): void {
  for (const [id, { state_notification, timestamp }] of lastSteps) {
    lastSteps.set(id, { state_notification, timestamp: timestamp && timestamp + changeMs });
  }
}

/**
 * Shows the last alert that a hub sent while the phone was disconnected from it, or while nobody was signed in. Hubs
 * repeat an alert only while the next step waits for the user.
 */
function* catchUp({ deviceId, session, isListed }: Report) {
  // Skip cooks that arrive in a list. If the list came through the cloud, the cloud also sends their alerts. If it came
  // over Bluetooth, a report of each cook follows.
  if (isListed) return;
  const sessionId = String(session.session_id);
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!deviceId || !cook?.state_notification) return;
  const { state_notification, timestamp = 0 } = cook;
  const before = lastSteps.get(sessionId);
  lastSteps.set(sessionId, { state_notification, timestamp });
  if (!before?.timestamp || timestamp - before.timestamp < OFFLINE_AFTER_MS) return;
  const { notification_id } = findPassedAlert(cook, before) ?? {};
  if (!notification_id) return;
  const alert = { deviceId, sessionId, triggeredNotification: { notification_id } };
  if (!hasUserResponded(cook, alert)) yield* showMissedAlert(alert, true);
}

/** Time within which a hub's report should arrive through the cloud after an alert. Hubs send both together. */
const CLOUD_REPORT_LIMIT_MS = 3000;

/** Checks whether a hub is still connected to the cloud, after its alert came only over Bluetooth. */
function* checkHubConnection(deviceId: string) {
  yield* delay(CLOUD_REPORT_LIMIT_MS);
  // Stop if the phone's own connection to the cloud is down. The missing report then doesn't mean that the hub is
  // offline.
  const since = Date.now();
  if (!(yield* keepClientAlive({ retryNumber: 2 }))) return;
  // Wait as long as `keepClientAlive` has taken: on a slow connection the hub's report needs that time, too.
  yield* delay(Math.min(Date.now() - since, HUB_REPORT_INTERVAL_MS));
  // Query the hub, unless the user has opened the app meanwhile: the app then queries all appliances anyway.
  if (getLastRefreshAt() < since) yield* put(deviceActionCreators.checkWifiConnection({ deviceId }));
}

/**
 * Whether the cloud has received the hub's alert, and therefore notifies the user. A hub whose Wi-Fi has lost the
 * internet still seems to be online for minutes, so this waits for a report of the hub through the cloud. If only the
 * phone has lost its connection to the cloud, the wait continues, because notifications from the cloud still arrive.
 */
function* hasReachedCloud(deviceId: string): SagaGenerator<boolean> {
  const connectionCheck = yield* fork(checkHubConnection, deviceId);
  const isConnectionLost = matchReports(isAnyOf(updateDevice, setNetInfo), (state) =>
    isCutOff(state, { deviceId }),
  );
  const { report } = yield* race({ report: awaitCloudReport(deviceId), loss: take(isConnectionLost) });
  yield* cancel(connectionCheck);
  return !!report;
}

/**
 * Alerts that are being handled. If a report of the cook arrives meanwhile, its alert must not be shown a second time.
 */
const alertsInProgress = new Set<string>();

/**
 * Whether the cloud sends the alert's notification. Stores the alert first, because the phone may close the app before
 * the result is known.
 */
function* isNotifiedByCloud(alert: ReceivedAlert): SagaGenerator<boolean> {
  if (alert.isOurs || (yield* isNotifiedByPhone(alert.deviceId))) return false;
  yield* put(addPendingAlert(alert));
  saveStateNow();
  return yield* hasReachedCloud(alert.deviceId);
}

/** Returns the alert's cook if the phone must show the alert now. */
function* decideAlert(alert: ReceivedAlert) {
  const key = keyOf(alert);
  alertsInProgress.add(key);
  try {
    // Read the cook before waiting: it may end with this alert, and its record is then removed.
    const before = yield* select(uniqueProcessSelector, { processId: alert.sessionId });
    const isCloudNotifying = yield* isNotifiedByCloud(alert);
    const cook = (yield* select(uniqueProcessSelector, { processId: alert.sessionId })) ?? before;
    const hasRule = !!cook && hasAlertRule(cook, alert);
    yield* put(
      isCloudNotifying || hasRule
        ? removePendingAlerts([alert])
        : addPendingAlert({ ...alert, isOurs: true }),
    );
    return !isCloudNotifying && hasRule ? cook : undefined;
  } finally {
    alertsInProgress.delete(key);
  }
}

export function* sendBleOnlyLocalNotification({
  payload,
}: ReturnType<typeof bluetoothActionCreators.sendBleOnlyLocalNotification>) {
  const alert = { heardAt: Date.now(), ...payload };
  const { deviceId, sessionId, triggeredNotification } = alert;
  if (!deviceId || !sessionId || !triggeredNotification?.notification_id) return;
  yield* storeReceived(alert, true);
  if (yield* select(isDisabledByUser, 'cooking')) return;
  const cook = yield* decideAlert(alert);
  // Store the state at once. The hub sends an alert only once, so it would be lost or shown twice if the phone closed
  // the app now.
  saveStateNow();
  if (cook && !hasUserResponded(cook, alert)) yield* showAlert(alert, cook);
}

/**
 * Returns a cook's stored alerts that can be shown now. An alert needs its rule, which may arrive later: if another
 * phone started the cook, the hub sends the rules one by one.
 */
function listDueAlerts(state: RootState, { sessionId }: { sessionId: SessionId }): ReceivedAlert[] {
  const alerts = pendingAlertsSelector(state).filter(
    (alert) => alert.sessionId === String(sessionId) && !alertsInProgress.has(keyOf(alert)),
  );
  const cook = alerts.length > 0 && uniqueProcessSelector(state, { processId: sessionId });
  if (!cook || (cook.state_notification && getStepIndex(cook) < 0)) return [];
  return alerts.filter((alert) => hasAlertRule(cook, alert));
}

function* showDueAlerts({ payload }: { payload: { sessionId: SessionId } }) {
  const alerts = yield* select(listDueAlerts, payload);
  for (const alert of alerts) alertsInProgress.add(keyOf(alert));
  const cook = yield* select(uniqueProcessSelector, { processId: payload.sessionId });
  yield* put(removePendingAlerts(alerts));
  for (const alert of alerts) alertsInProgress.delete(keyOf(alert));
  for (const alert of alerts) if (cook && !hasUserResponded(cook, alert)) yield* showAlert(alert, cook);
}

/**
 * After the app's start, handles alerts again that weren't shown before the app was closed, unless they are too old.
 */
function* resumePendingAlerts() {
  const cooks = yield* select(uniqueProcessesSelector);
  for (const [id, { state_notification, timestamp }] of Object.entries(cooks)) {
    lastSteps.set(id, { state_notification, timestamp });
  }
  const now = Date.now();
  for (const alert of yield* select(pendingAlertsSelector)) {
    const cook = cooks[alert.sessionId];
    const isStillRelevant = !!cook && now < (yield* select(getOutcomeExpiry, cook, now));
    if (isStillRelevant && !alertsInProgress.has(keyOf(alert))) {
      yield* put(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
    }
  }
}

/**
 * Matches the end of a recipe's cook. Its record stays, so its reminders have to be cancelled here. Those of other
 * cooks are cancelled when the record is removed.
 */
const isEnd = matchReports(
  processActionCreators.updateUniqueProcess.match,
  (_state, { process }) => process.inSession === false,
);

/**
 * Cancels the reminders of a cook that has ended. If the outcome is unknown, the reminders stay until the user opens
 * the app, because the food may need attention.
 */
function* cancelRemindersOnceSeen({ payload: { sessionId } }: { payload: { sessionId: SessionId } }) {
  const readCook = () => select(uniqueProcessSelector, { processId: sessionId });
  const outcome = yield* select(
    resolveCookOutcome,
    { sessionId, process: (yield* readCook()) ?? {} },
    Date.now(),
  );
  if (alarmingOutcomes.includes(outcome)) yield* call(waitForForeground);
  if (!(yield* readCook())?.inSession) yield* cancelCookReminders(sessionId);
}

/** Shows the alerts that hubs send over Bluetooth, and schedules reminders for the next steps of their cooks. */
export function* bluetoothAlertSaga() {
  hubSessionWatchers.add(catchUp);
  hubSessionWatchers.add(scheduleSessionNotificationForBleOnly);
  yield* takeEvery(clockChanged, ({ payload: changeMs }) => {
    handleClockChange(changeMs);
    shiftLastSteps(changeMs);
  });
  yield* scheduleOfflineReminders();
  yield* takeEvery(bluetoothActionCreators.sendBleOnlyLocalNotification, sendBleOnlyLocalNotification);
  yield* takeEvery(processActionCreators.restorePendingEnds, resumePendingAlerts);
  yield* takeEvery(isEnd, cancelRemindersOnceSeen);
  const isReport = isAnyOf(
    processActionCreators.startProcessSuccess,
    processActionCreators.updateUniqueProcess,
  );
  yield* takeEvery(
    matchReports(isReport, (state, cook) => listDueAlerts(state, cook).length > 0),
    showDueAlerts,
  );
}
