import { delay, fork, put, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { dropOutdatedFields } from '@/devices/cooks/tracking/outdatedCloudReports';
import { asFields, asList } from '@/devices/protocol/cloud/fields';
import { processWifiReceiveData } from '@/devices/protocol/cloud/messages';
import { compareProbeData } from '@/devices/protocol/compareProbeData';
import { isJustConnecting } from '@/devices/reconnections';
import { setUserAttribute } from '@/platform/analytics';
import { cognitoIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { pendingAlertsSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubSession } from '@/state/device/cookReports';
import {
  deviceRoleSelector,
  deviceSelector,
  isWifiConnectedSelector,
  modelNumberSelector,
} from '@/state/device/selectors';
import type { DeviceRecord, HubOwner, ProbeRecord } from '@/state/device/types';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import { notificationKeySelector } from '@/state/userClient/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ADAPTIVE_COOK_TIME_CHANGED } from './adaptiveCookTime';

/**
 * Pause before the app queries an appliance that has just connected to the cloud, because it doesn't respond at once.
 */
const PRESENCE_PAUSE_MS = 3000;
/** Delay before the app shows that the oven has changed the cook's time, so that the oven's new state arrives first. */
const COOK_TIME_PAUSE_MS = 1000;

interface ProbeReadings {
  probes: ProbeRecord[];
  deviceId?: string;
}

export function* handleWifiUpdateProbes({ probes, deviceId }: ProbeReadings) {
  try {
    for (const probeData of probes) {
      yield* compareProbeData({ probeData, updateSource: 'wifi', deviceId });
    }
  } catch (error) {
    workerLog.error('handleWifiUpdateProbes error:', error);
  }
}

/**
 * Sends a hub the notification key for its alerts and the identity for its topics, if it lacks them. Only the hub's
 * owner may do this.
 */
function* checkAndUpdateUserInfo(deviceId: string, user: HubOwner) {
  const notification_key = yield* select(notificationKeySelector);
  const cognitoId = yield* select(cognitoIdSelector);
  const data = {
    ...(!user.notification_key && notification_key && { notification_key }),
    ...(!user.cognito_id && cognitoId && { cognito_id: cognitoId }),
  };
  if (Object.keys(data).length === 0) return;
  yield* put(
    wifiActionCreators.publish({ deviceId, payload: { command: 'update-user', data }, version: 'v2' }),
  );
}

function* storeHubUserData(deviceId: string, { user, registered_list }: DeviceRecord) {
  const role = yield* select(deviceRoleSelector, { deviceId });
  if (user && role === DeviceAccessRoleEnum.Owner) yield* checkAndUpdateUserInfo(deviceId, user);
  const known = (yield* select(deviceSelector, { deviceId }))?.registered_list;
  if (registered_list && registered_list.length !== known?.length) {
    setUserAttribute('number_of_probes', String(registered_list.length));
  }
}

function* announceCookTime(deviceId: string, body: unknown) {
  const { settings, remaining_cooking_time } = asFields(asFields(asFields(body).event).data);
  const [method] = asList(asFields(settings).cooking_methods);
  const originalTime = Number(method?.cooking_time);
  const adaptedTime = Number(remaining_cooking_time);
  if (!originalTime || !adaptedTime) return;
  yield* delay(COOK_TIME_PAUSE_MS);
  ADAPTIVE_COOK_TIME_CHANGED.emit({ deviceId, originalTime, adaptedTime });
}

/** Checks whether an appliance that has just connected to the cloud also responds. */
function* checkNewConnection(deviceId: string) {
  yield* delay(PRESENCE_PAUSE_MS);
  // Stop if the appliance has disconnected again, or was removed.
  if (!(yield* select(isWifiConnectedSelector, { deviceId }))) return;
  yield* put(deviceActionCreators.checkWifiConnection({ deviceId, connected: true }));
}

/**
 * Marks an appliance as offline if it connects to the cloud although it already counts as online: the report of its
 * disconnection was lost.
 */
function* markMissedDisconnection(deviceId: string) {
  const isConnected = yield* select(isWifiConnectedSelector, { deviceId });
  if (!isConnected || isJustConnecting(deviceId, Date.now())) return;
  yield* put(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
}

/**
 * Removes a pending alert from the state if the cloud has received it, too. The cloud then notifies the user, and the
 * phone doesn't have to.
 */
function* dropAlertSentByCloud(deviceId: string, { session_id, triggered_notification }: HubSession) {
  // Return early if nothing is pending, which is the usual case. A hub repeats the alert in each report of the cook.
  const hasUntold = (yield* select(pendingAlertsSelector)).length > 0;
  if (!session_id || !triggered_notification || !hasUntold) return;
  const alert = { deviceId, sessionId: String(session_id), triggeredNotification: triggered_notification };
  yield* put(bluetoothActionCreators.removePendingAlerts([alert]));
}

/**
 * Updates the state from a message. Workers that wait for the message are notified last, so that they find its values
 * in the state.
 */
export function* handlePubSubUpdate({
  payload: message,
}: ReturnType<typeof wifiActionCreators.handlePubSubUpdate>) {
  try {
    const update = processWifiReceiveData(message);
    const { deviceId, device, session, sessions, status, globalError } = update;
    if (update.adaptiveCookTimeChanged) yield* fork(announceCookTime, deviceId, message.body);
    if (globalError) yield* put(globalErrorActionCreators.notifyGlobalError({ deviceId, globalError }));

    const { probes, state, ...groups } = device;
    // Store when the report arrived, and count the remaining time from then, because the clock of the appliance or the
    // phone may be wrong. An oven's report has no `state` of its own.
    const hasState = !!state || groups.device_state !== undefined;
    const record = hasState ? { ...groups, state: { ...state, heardAt: Date.now() } } : groups;
    // Update the probes first: they are compared with the hub's previous list of docked probes.
    if (Array.isArray(probes)) yield* handleWifiUpdateProbes({ probes, deviceId });
    const model = yield* select(modelNumberSelector, { deviceId });
    if (thermometerTypes.includes(model)) yield* storeHubUserData(deviceId, record);

    if (update.connected) yield* markMissedDisconnection(deviceId);
    const previousReportAt = (yield* select(deviceSelector, { deviceId }))?.state?.heardAt;
    yield* put(deviceActionCreators.updateDevice({ deviceId, device: record }));
    if (session) yield* dropAlertSentByCloud(deviceId, session);
    const answerTo = status?.requestId;
    const reportedAt = device.time_stamp;
    const cooks = yield* select(dropOutdatedFields, { deviceId, session, sessions, reportedAt });
    yield* put(
      processActionCreators.notify({ deviceId, device, previousReportAt, ...cooks, requestId: answerTo }),
    );
    yield* put(wifiActionCreators.notify({ deviceId, device, status }));
    if (update.connected && !smartCookerTypes.includes(model)) yield* checkNewConnection(deviceId);
  } catch (error) {
    workerLog.error('handlePubSubUpdate error:', error);
  }
}
