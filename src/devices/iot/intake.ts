import { delay, fork, put, select } from 'typed-redux-saga';
import { DeviceAccessRoleEnum } from '@/base/catalogue/access';
import { smartCookerTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { workerLog } from '@/base/log';
import { isArriving } from '@/devices/cooks/tracking/returns';
import { bringUpToDate } from '@/devices/cooks/tracking/twoRoads';
import { asFields, asList } from '@/devices/protocol/cloud/fields';
import { processWifiReceiveData } from '@/devices/protocol/cloud/messages';
import { compareProbeData } from '@/devices/protocol/compareProbeData';
import { setUserAttribute } from '@/platform/analytics';
import { cognitoIdSelector } from '@/state/auth/selectors';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { untoldAlertsSelector } from '@/state/bluetooth/selectors';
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

/** An appliance that has just come to the cloud doesn't answer at once. */
const PRESENCE_PAUSE_MS = 3000;
/** The oven's new state comes first. */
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

/** A hub must know where to send its alerts, and under whose topics it lives. Only its owner may tell it. */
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

function* learnFromHub(deviceId: string, { user, registered_list }: DeviceRecord) {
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

/** Whether it really answers, too. */
function* checkNewcomer(deviceId: string) {
  yield* delay(PRESENCE_PAUSE_MS);
  // Gone again, or removed.
  if (!(yield* select(isWifiConnectedSelector, { deviceId }))) return;
  yield* put(deviceActionCreators.checkWifiConnection({ deviceId, connected: true }));
}

/** One that comes while it counts as there has been away, and the cloud's word of that got lost. */
function* noteUnseenReturn(deviceId: string) {
  const isThere = yield* select(isWifiConnectedSelector, { deviceId });
  if (!isThere || isArriving(deviceId, Date.now())) return;
  yield* put(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
}

/** The cloud tells of an alert that it has heard: nobody needs to hear it twice once the phone knows what it says. */
function* leaveToCloud(deviceId: string, { session_id, triggered_notification }: HubSession) {
  // A hub repeats it with each report of the cook.
  const hasUntold = (yield* select(untoldAlertsSelector)).length > 0;
  if (!session_id || !triggered_notification || !hasUntold) return;
  const alert = { deviceId, sessionId: String(session_id), triggeredNotification: triggered_notification };
  yield* put(bluetoothActionCreators.settleAlerts([alert]));
}

/** Spreads what a message tells over the state. The workers that wait for it hear of it last, when it can be read there. */
export function* handlePubSubUpdate({
  payload: message,
}: ReturnType<typeof wifiActionCreators.handlePubSubUpdate>) {
  try {
    const update = processWifiReceiveData(message);
    const { deviceId, device, session, sessions, status, globalError } = update;
    if (update.adaptiveCookTimeChanged) yield* fork(announceCookTime, deviceId, message.body);
    if (globalError) yield* put(globalErrorActionCreators.notifyGlobalError({ deviceId, globalError }));

    const { probes, state, ...groups } = device;
    // A cooker's time runs from here on, whatever its clock or the phone's says. An oven has no such group of its own.
    const tellsState = !!state || groups.device_state !== undefined;
    const record = tellsState ? { ...groups, state: { ...state, heardAt: Date.now() } } : groups;
    // Before the hub's list of docked probes, by which they are judged.
    if (Array.isArray(probes)) yield* handleWifiUpdateProbes({ probes, deviceId });
    const model = yield* select(modelNumberSelector, { deviceId });
    if (thermometerTypes.includes(model)) yield* learnFromHub(deviceId, record);

    if (update.connected) yield* noteUnseenReturn(deviceId);
    const knewAt = (yield* select(deviceSelector, { deviceId }))?.state?.heardAt;
    yield* put(deviceActionCreators.updateDevice({ deviceId, device: record }));
    if (session) yield* leaveToCloud(deviceId, session);
    const answerTo = status?.requestId;
    const saidAt = device.time_stamp;
    const cooks = yield* select(bringUpToDate, { deviceId, session, sessions, saidAt });
    yield* put(processActionCreators.notify({ deviceId, device, knewAt, ...cooks, answerTo }));
    yield* put(wifiActionCreators.notify({ deviceId, device, status }));
    if (update.connected && !smartCookerTypes.includes(model)) yield* checkNewcomer(deviceId);
  } catch (error) {
    workerLog.error('handlePubSubUpdate error:', error);
  }
}
