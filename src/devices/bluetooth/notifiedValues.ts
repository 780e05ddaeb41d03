/*
 * Turns a raw value that an appliance has sent over Bluetooth into store actions.
 * `updateValueForCharacteristic` finds the appliance and the value's name, decodes the bytes, and
 * then goes through independent checks, so one value can lead to several actions. Alerts take a
 * further path through `forwardAlert`, which separates those of a cook's step from general
 * warnings.
 */
import { workerLog } from '@/base/log';
import { convertFromHex } from '@/devices/protocol/codecs/characteristicValues';
import { processBtReceiveData } from '@/devices/protocol/codecs/receivedValues';
import {
  BT_COMMAND_RESPONSES,
  BT_NOTIFICATION_NOTIFY_LIST,
  BT_NOTIFY_BLACKLIST_UPDATE,
  BT_UPDATE_PROBE_LIST,
} from '@/devices/protocol/codecs/updateNames';
import type { CharacteristicValue } from '@/platform/bluetooth/types';
import type { AppStore } from '@/state/access/store';
import { bluetoothActionCreators as bluetooth } from '@/state/bluetooth/actions';
import type { BleCommandResponse } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { HubSession } from '@/state/device/cookReports';
import { globalErrorActionCreators } from '@/state/globalError/actions';
import { processActionCreators } from '@/state/process/actions';
import { scaleActionCreators } from '@/state/scale/actions';
import { resolvePeripheralEvent } from './requestTarget';

interface Value {
  deviceId: string;
  update: string;
  value: unknown;
}

interface Alert extends HubSession {
  system_alert?: number;
}

/** Passes on an alert or a warning about the hub, a probe or a cook. */
function forwardAlert({ dispatch }: AppStore, { deviceId, update, value }: Value): void {
  const alert = value as Alert;
  const { session_id, triggered_notification, ...rest } = alert;
  const notification_id = triggered_notification?.notification_id;
  // An alert counts as triggered only if it names both the cook and the rule. The next condition
  // repeats two of these checks because a result of `Boolean()` doesn't narrow the types.
  const isTriggered = Boolean(session_id && triggered_notification && notification_id);
  if (session_id && triggered_notification && isTriggered) {
    const sessionId = String(session_id);
    // This goes out ahead of the session report below, since the cook may end with this alert and
    // `decideAlert` wants to read it before that. The ID becomes a string because alerts are
    // compared with their cooks by string.
    dispatch(
      bluetooth.sendBleOnlyLocalNotification({
        deviceId,
        sessionId,
        triggeredNotification: triggered_notification,
      }),
    );
  }
  // This doesn't depend on the check above, so a value with both a triggered rule and a warning is
  // passed on both ways. A code of 0 counts as no warning.
  if (alert.operating_warning || alert.system_alert) {
    dispatch(globalErrorActionCreators.notifyGlobalError({ deviceId, globalError: { ...alert } }));
  }
  if (update === 'session_notification' && isTriggered) {
    dispatch(
      bluetooth.writeCommand({
        deviceId,
        service: 'thermometer',
        command: 'get-session-notification-status',
        values: [{ session_id, notification_id }],
      }),
    );
    // The triggered rule has been handled by now, so the session is passed on without it. Other
    // alerts are passed on whole.
    dispatch(processActionCreators.notify({ deviceId, session: { session_id, ...rest } }));
  } else dispatch(processActionCreators.notify({ deviceId, session: alert }));
}

export function updateValueForCharacteristic(store: AppStore, event: CharacteristicValue): void {
  const { dispatch, getState } = store;
  const { deviceId, update, dataType } = resolvePeripheralEvent(getState(), event);
  // Skip unknown values, and values of appliances that were removed from the app.
  if (!deviceId || !update) return;
  try {
    const value = convertFromHex(event.value, dataType);
    const device = processBtReceiveData(update, value);
    // The scale gets whole units: a value of 12.7 becomes 12.
    if (update === 'weight') dispatch(scaleActionCreators.updateWeight(Number.parseInt(String(value), 10)));
    // The blacklist keeps a value out of the device records only. The checks below still apply to
    // it.
    if (!BT_NOTIFY_BLACKLIST_UPDATE.includes(update)) {
      dispatch(bluetooth.updateDevice({ deviceId, device }));
      dispatch(deviceActionCreators.updateDevice({ deviceId, device }));
      dispatch(bluetooth.notify({ deviceId, update, device }));
    }
    if (BT_COMMAND_RESPONSES.includes(update)) {
      const commandResponse = value as BleCommandResponse;
      dispatch(bluetooth.notify({ deviceId, update, device, commandResponse }));
    }
    if (BT_UPDATE_PROBE_LIST.includes(update))
      dispatch(bluetooth.followList({ deviceId, update, values: value }));
    if (BT_NOTIFICATION_NOTIFY_LIST.includes(update)) forwardAlert(store, { deviceId, update, value });
    if (update === 'session_data') {
      // Only the first session of the list is passed on, and an empty list dispatches nothing.
      const [session] = value as HubSession[];
      if (session) dispatch(processActionCreators.notify({ deviceId, session }));
    }
  } catch (error) {
    workerLog.error(`A told value of ${update} can't be read:`, error);
  }
}
