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
import { AWAY_MS, HUB_REPORT_MS } from '@/base/catalogue/reportPace';
import { workerLog } from '@/base/log';
import {
  cancelTriggerNotification,
  followClock,
  scheduleNotificationFromSession,
  sendLocalNotification,
  sendNotificationFromWarning,
  withdrawReminder,
} from '@/devices/alerts/notices/cookNotices';
import { hubSessionWatchers } from '@/devices/cooks/tracking/followHub';
import { judgeEnd } from '@/devices/cooks/tracking/judgeEnd';
import { getNewsEnd } from '@/devices/cooks/tracking/plannedEnd';
import { getAskedAt } from '@/devices/cooks/tracking/returns';
import { keepClientAlive } from '@/devices/iot/ping';
import { takeCloudWord } from '@/devices/management/wifiCheck';
import { waitForFront } from '@/platform/appState/waitForFront';
import { clockSet } from '@/state/access/clock';
import { concerning } from '@/state/access/concerning';
import { storeAtOnce } from '@/state/access/storeAtOnce';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import type { NotificationPreferences } from '@/state/auth/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { untoldAlertsSelector } from '@/state/bluetooth/selectors';
import type { HeardAlert } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { CookingStateNotification, HubSession, SessionId } from '@/state/device/cookReports';
import { isWifiConnectedSelector, recordedDataSelector } from '@/state/device/selectors';
import type { ApplianceAlert, ProbeWarning } from '@/state/globalError/types';
import { networkActionCreators } from '@/state/network/actions';
import { netInfoSelector } from '@/state/network/selectors';
import { processActionCreators } from '@/state/process/actions';
import { getWarning } from '@/state/process/cookEnd';
import { alarmingFates } from '@/state/process/fate';
import { uniqueProcessesSelector, uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';

interface Question {
  deviceId: string;
  /** The user's switch for this kind of notification. */
  notificationSetting: keyof NotificationPreferences;
}

const isRefused = (state: RootState, setting: Question['notificationSetting']) =>
  userNotificationSettingsSelector(state)[setting] === false;

/** The cloud doesn't hear the hub, or its messages don't reach the phone. */
const isCutOff = (state: RootState, { deviceId }: Pick<Question, 'deviceId'>) =>
  !isWifiConnectedSelector(state, { deviceId }) || netInfoSelector(state).isInternetReachable === false;

/** Whether the phone must alert by itself, because the cloud doesn't hear the hub or can't be heard. */
export function* shouldSendBleOnlyNotification({ deviceId, notificationSetting }: Question) {
  try {
    if (yield* select(isRefused, notificationSetting)) return false;
    // The link to the cloud takes a while to notice that the network has gone.
    const isUnreached = yield* select(isCutOff, { deviceId });
    return isUnreached || (yield* select(clientStatusSelector)) === ClientStatus.DISCONNECTED;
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

/** The hub says the same of a probe that somebody has taken out to carve. */
function isNeedless(state: RootState, { operating_warning, session_id }: ProbeWarning): boolean {
  const cook = uniqueProcessSelector(state, { processId: session_id });
  return !!cook && !!operating_warning && !getWarning({ ...cook, operating_warning });
}

export function* sendWarningNotificationForBleOnly({ deviceId, globalError }: Warning) {
  if (!deviceId || !(yield* isOurs(deviceId)) || (yield* select(isNeedless, globalError))) return;
  yield* sendNotificationFromWarning({ deviceId, globalError });
}

interface Report {
  deviceId?: string;
  session: HubSession;
  isListed?: boolean;
}

/** Puts a cook's next step in the phone's diary, from each report of the cook, for as long as the cloud won't tell. */
export function* scheduleSessionNotificationForBleOnly({ deviceId, session }: Report) {
  const { session_id: sessionId, cooking_state_notification_id: ruleId } = session;
  if (!deviceId || !sessionId || !ruleId) return;
  if (yield* isOurs(deviceId)) yield* scheduleNotificationFromSession(session);
  else yield* withdrawReminder(sessionId);
}

/** After so long without a word nobody waits for food any more of which the hub didn't even know how long it takes. */
const FORGOTTEN_MS = 12 * 3_600_000;

/** A hub's last report of a cook; nothing when there is nothing more to remind of. */
function recall([sessionId, cook]: [string, CookProcess], ageMs: number): HubSession | undefined {
  const { state_notification, remaining_cooking_time } = cook;
  const remaining_time = state_notification?.remaining_time;
  if (!remaining_time || (ageMs > FORGOTTEN_MS && !isKnownTime(remaining_time))) return undefined;
  return {
    session_id: sessionId,
    cooking_state_notification_id: state_notification?.notification_id,
    cooking_state_is_running: state_notification?.is_running,
    remaining_time,
    remaining_cooking_time,
  };
}

const { oweAlert, settleAlerts } = bluetoothActionCreators;
const { updateDevice } = deviceActionCreators;
const { setWifiState } = wifiActionCreators;
const { setNetInfo } = networkActionCreators;

/** The cloud has lost a hub, or the phone the cloud, or the time by which it was to remind. */
const isLoss = (action: unknown): action is UnknownAction =>
  clockSet.match(action) ||
  (updateDevice.match(action) && action.payload.device?.is_wifi_connected === 0) ||
  (setWifiState.match(action) && action.payload.clientStatus === ClientStatus.DISCONNECTED);

/**
 * While the cloud tells of a cook, the phone's diary has no reminder of it. When nothing more is heard, there is nobody who would
 * call the food off the heat: the reminder then goes by the last report.
 */
function* remindOfUnheardCooks() {
  const lastReports = new Map<string, number | undefined>();
  yield* takeEvery(isLoss, function* () {
    for (const entry of Object.entries(yield* select(uniqueProcessesSelector))) {
      const [sessionId, { deviceId, model_number = '', timestamp }] = entry;
      if (!deviceId || !thermometerTypes.includes(model_number)) continue;
      if (!(yield* isOurs(deviceId)) || lastReports.get(sessionId) === timestamp) continue;
      lastReports.set(sessionId, timestamp);
      const ageMs = timestamp ? Math.max(0, Date.now() - timestamp) : 0;
      const session = recall(entry, ageMs);
      if (session) yield* scheduleNotificationFromSession(session, ageMs / 1000);
    }
  });
}

const isRule = (id: unknown) => (rule: CookingStateNotification) => rule.notification_id === String(id);

function* tell(alert: HeardAlert, cook: CookProcess) {
  yield* sendLocalNotification(alert, cook);
  const { sessionId: id, heardAt: toldAlertAt } = alert;
  yield* put(deviceActionCreators.registerRecordedData({ id, data: { toldAlertAt } }));
  // The reminder of this step was for a phone that wouldn't hear of it.
  yield* call(cancelTriggerNotification, alert.sessionId);
}

/** Whether the phone knows what an alert says. */
function hasWords(cook: CookProcess, { triggeredNotification }: HeardAlert): boolean {
  const isAlert = isRule(triggeredNotification.notification_id);
  return [cook.cooking_state_notifications, cook.session_notifications].some((rules) => rules?.some(isAlert));
}

/** Where a cook stands in its steps: below 0 before the phone knows that. */
const findStep = ({ cooking_state_notifications: steps = [], state_notification }: CookProcess) =>
  steps.findIndex(isRule(state_notification?.notification_id));

/** Whether somebody has done what an alert asks for: the step after it has waited for that, or is over, too. */
function isAnswered(cook: CookProcess, { triggeredNotification }: HeardAlert): boolean {
  const { cooking_state_notifications: steps = [], state_notification } = cook;
  const alert = steps.findIndex(isRule(triggeredNotification.notification_id));
  if (alert < 0) return false;
  const current = findStep(cook);
  const hasWaited = !!steps[alert + 1]?.trigger_start;
  return current > alert + 1 || (current > alert && hasWaited && !!state_notification?.is_running);
}

const keyOf = ({ sessionId, triggeredNotification }: HeardAlert) =>
  `${sessionId} ${triggeredNotification.notification_id}`;

/** What hubs have told this phone of a cook, whether it passed that on or left it to the cloud. */
const heardAlertsSelector = (state: RootState, { sessionId }: HeardAlert) =>
  recordedDataSelector(state, { recordedDataId: sessionId })?.heardAlerts ?? [];

function* noteHeard(alert: HeardAlert, isHeard: boolean) {
  const { notification_id: id = '' } = alert.triggeredNotification;
  const others = (yield* select(heardAlertsSelector, alert)).filter((other) => other !== id);
  const data = { heardAlerts: isHeard ? [...others, id] : others };
  yield* put(deviceActionCreators.registerRecordedData({ id: alert.sessionId, data }));
}

/** A hub alerts once, perhaps while the phone was away; and says for as long as it is asked that the air is still wrong. */
export function* tellIfMissed(alert: HeardAlert, isStillWrong: boolean) {
  const { notification_id: id = '' } = alert.triggeredNotification;
  const isHeard = (yield* select(heardAlertsSelector, alert)).includes(id);
  if (isHeard === isStillWrong) return;
  if (isHeard) yield* noteHeard(alert, false);
  else yield* put(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
}

type Stand = Pick<CookProcess, 'state_notification' | 'timestamp'>;

/** The last alert that a hub must have given since a cook stood there, if any. */
function findPassedAlert(cook: CookProcess, { state_notification: before }: Stand) {
  const { cooking_state_notifications: steps = [], state_notification: now } = cook;
  const from = steps.findIndex(isRule(before?.notification_id));
  const current = findStep(cook);
  if (from < 0 || current < 0) return undefined;
  const isLast = current === steps.length - 1;
  // The hub stays at the last step when that is over. One that waits for somebody hasn't begun.
  const hasBegun = from === current ? before?.is_running : !steps[current]?.trigger_start;
  const isOver = isLast && hasBegun && !now?.is_running;
  const passed = steps.slice(from, isOver ? undefined : current);
  // The timer that closes a cook says nothing.
  return passed.findLast(({ notification_category }) => notification_category != null);
}

/** Where each cook stood by its hub's last report. */
const stands = new Map<string, Stand>();

function moveStands(setBy: number): void {
  for (const [id, { state_notification, timestamp }] of stands) {
    stands.set(id, { state_notification, timestamp: timestamp && timestamp + setBy });
  }
}

/**
 * Tells what a hub has called for while the phone was away, or nobody was signed in. It repeats itself only while the next step waits for
 * somebody.
 */
function* catchUp({ deviceId, session, isListed }: Report) {
  // The cloud has called for what it brings.
  if (isListed) return;
  const sessionId = String(session.session_id);
  const cook = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!deviceId || !cook?.state_notification) return;
  const { state_notification, timestamp = 0 } = cook;
  const before = stands.get(sessionId);
  stands.set(sessionId, { state_notification, timestamp });
  if (!before?.timestamp || timestamp - before.timestamp < AWAY_MS) return;
  const { notification_id } = findPassedAlert(cook, before) ?? {};
  if (!notification_id) return;
  const alert = { deviceId, sessionId, triggeredNotification: { notification_id } };
  if (!isAnswered(cook, alert)) yield* tellIfMissed(alert, true);
}

/** A hub reports together with its alert, and the cloud has brought that by now. */
const WORD_MS = 3000;

/** Asks a hub that calls and isn't heard through the cloud whether it is there. */
function* lookForHub(deviceId: string) {
  yield* delay(WORD_MS);
  // Else the silence may be the phone's own.
  const since = Date.now();
  if (!(yield* keepClientAlive({ retryNumber: 2 }))) return;
  // On a slow line the hub's word takes as long.
  yield* delay(Math.min(Date.now() - since, HUB_REPORT_MS));
  // Whoever has taken up the phone since has all appliances asked anew.
  if (getAskedAt() < since) yield* put(deviceActionCreators.checkWifiConnection({ deviceId }));
}

/**
 * Whether the cloud has heard an alert of a hub that seems to be there: one whose Wi-Fi has lost the internet does so for minutes. A
 * phone that only misses its own link still gets the cloud's messages.
 */
function* isHeardByCloud(deviceId: string): SagaGenerator<boolean> {
  const looking = yield* fork(lookForHub, deviceId);
  const isLost = concerning(isAnyOf(updateDevice, setNetInfo), (state) => isCutOff(state, { deviceId }));
  const { word } = yield* race({ word: takeCloudWord(deviceId), loss: take(isLost) });
  yield* cancel(looking);
  return !!word;
}

/**
 * Alerts that are being told, or of which the cloud may tell: reports of their cooks come meanwhile, and together with the cloud's word.
 */
const underWay = new Set<string>();

/** Whether the cloud tells an alert. The phone may close the app before that is known. */
function* isLeftToCloud(alert: HeardAlert): SagaGenerator<boolean> {
  if (alert.isOurs || (yield* isOurs(alert.deviceId))) return false;
  yield* put(oweAlert(alert));
  storeAtOnce();
  return yield* isHeardByCloud(alert.deviceId);
}

/** Gives the cook whose alert the phone is to tell now, if any. */
function* decideAlert(alert: HeardAlert) {
  const key = keyOf(alert);
  underWay.add(key);
  try {
    // It may end with this alert, and nothing would be known of it any more.
    const before = yield* select(uniqueProcessSelector, { processId: alert.sessionId });
    const isLeft = yield* isLeftToCloud(alert);
    const cook = (yield* select(uniqueProcessSelector, { processId: alert.sessionId })) ?? before;
    const isClear = !!cook && hasWords(cook, alert);
    yield* put(isLeft || isClear ? settleAlerts([alert]) : oweAlert({ ...alert, isOurs: true }));
    return !isLeft && isClear ? cook : undefined;
  } finally {
    underWay.delete(key);
  }
}

export function* sendBleOnlyLocalNotification({
  payload,
}: ReturnType<typeof bluetoothActionCreators.sendBleOnlyLocalNotification>) {
  const alert = { heardAt: Date.now(), ...payload };
  const { deviceId, sessionId, triggeredNotification } = alert;
  if (!deviceId || !sessionId || !triggeredNotification?.notification_id) return;
  yield* noteHeard(alert, true);
  if (yield* select(isRefused, 'cooking')) return;
  const cook = yield* decideAlert(alert);
  // The hub says it once. If the phone went out now, it would be told never, or once more.
  storeAtOnce();
  if (cook && !isAnswered(cook, alert)) yield* tell(alert, cook);
}

/**
 * The alerts of a cook that can be told now. A hub tells the rules of a cook that somebody else has started one by one: the
 * first alert may be faster, and the phone may close the app meanwhile.
 */
function listDueAlerts(state: RootState, { sessionId }: { sessionId: SessionId }): HeardAlert[] {
  const alerts = untoldAlertsSelector(state).filter(
    (alert) => alert.sessionId === String(sessionId) && !underWay.has(keyOf(alert)),
  );
  const cook = alerts.length > 0 && uniqueProcessSelector(state, { processId: sessionId });
  if (!cook || (cook.state_notification && findStep(cook) < 0)) return [];
  return alerts.filter((alert) => hasWords(cook, alert));
}

function* tellDueAlerts({ payload }: { payload: { sessionId: SessionId } }) {
  const alerts = yield* select(listDueAlerts, payload);
  for (const alert of alerts) underWay.add(keyOf(alert));
  const cook = yield* select(uniqueProcessSelector, { processId: payload.sessionId });
  yield* put(settleAlerts(alerts));
  for (const alert of alerts) underWay.delete(keyOf(alert));
  for (const alert of alerts) if (cook && !isAnswered(cook, alert)) yield* tell(alert, cook);
}

/** The app has started. Alerts that came shortly before the phone closed it are heard anew, as long as somebody wants to know. */
function* takeUpAlerts() {
  const cooks = yield* select(uniqueProcessesSelector);
  for (const [id, { state_notification, timestamp }] of Object.entries(cooks)) {
    stands.set(id, { state_notification, timestamp });
  }
  const now = Date.now();
  for (const alert of yield* select(untoldAlertsSelector)) {
    const cook = cooks[alert.sessionId];
    const isNews = !!cook && now < (yield* select(getNewsEnd, cook, now));
    if (isNews && !underWay.has(keyOf(alert))) {
      yield* put(bluetoothActionCreators.sendBleOnlyLocalNotification(alert));
    }
  }
}

/** A recipe outlives its appliance's cook, of which no report comes any more. */
const isEnd = concerning(
  processActionCreators.updateUniqueProcess.match,
  (_state, { process }) => process.inSession === false,
);

/** Until somebody opens the app and reads what has become of the cook, its reminders call them to the food. */
function* withdrawOnceSeen({ payload: { sessionId } }: { payload: { sessionId: SessionId } }) {
  const readCook = () => select(uniqueProcessSelector, { processId: sessionId });
  const fate = yield* select(judgeEnd, { sessionId, process: (yield* readCook()) ?? {} }, Date.now());
  if (alarmingFates.includes(fate)) yield* call(waitForFront);
  if (!(yield* readCook())?.inSession) yield* withdrawReminder(sessionId);
}

/** Shows the alerts that hubs send over Bluetooth, and reminds of the next steps of their cooks. */
export function* ownAlertSaga() {
  hubSessionWatchers.add(catchUp);
  hubSessionWatchers.add(scheduleSessionNotificationForBleOnly);
  yield* takeEvery(clockSet, ({ payload: setBy }) => {
    followClock(setBy);
    moveStands(setBy);
  });
  yield* remindOfUnheardCooks();
  yield* takeEvery(bluetoothActionCreators.sendBleOnlyLocalNotification, sendBleOnlyLocalNotification);
  yield* takeEvery(processActionCreators.resumeOwedEnds, takeUpAlerts);
  yield* takeEvery(isEnd, withdrawOnceSeen);
  const isReport = isAnyOf(
    processActionCreators.startProcessSuccess,
    processActionCreators.updateUniqueProcess,
  );
  yield* takeEvery(
    concerning(isReport, (state, cook) => listDueAlerts(state, cook).length > 0),
    tellDueAlerts,
  );
}
