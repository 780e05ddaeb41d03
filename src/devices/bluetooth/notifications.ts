/*
 * Subscribes to and unsubscribes from the values that an appliance reports over Bluetooth. The
 * setup functions choose value names by the appliance's category and pass them to
 * `subscribeToValues`. That one doesn't call `startNotification` itself: it dispatches the action
 * and waits for an outcome with the same `deviceId`, so the saga must already be listening for the
 * action. Failures come back as an `error` in the result instead of being thrown.
 */
import { put, type SagaGenerator } from 'typed-redux-saga';
import { shouldSetupSessionListNotify } from '@/base/catalogue/features';
import { actionToCharacteristic } from '@/base/catalogue/profiles';
import { Errors, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { sendBleRequests } from '@/devices/protocol/bluetoothRequests';
import { BT_NOTIFICATION_NOTIFY_LIST } from '@/devices/protocol/codecs/updateNames';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleRequestResult, BluetoothDeviceRecord } from '@/state/bluetooth/types';

/** Subscribes to the values named in `updates`, and dispatches the outcome. */
export function* startNotification({
  payload: { deviceId, updates },
}: ReturnType<typeof actions.startNotification>): SagaGenerator<void> {
  const appliance = { deviceId };
  try {
    // The phone can't use characteristics before it has found the services, so this request goes
    // ahead of the others. It costs little when the services are known, because
    // `completeWithoutOperation` then ends it.
    yield* put(actions.request({ deviceId, request: 'retrieveServices' }));
    const data = yield* sendBleRequests({
      deviceId,
      requestType: 'startNotification',
      updates,
      successActionType: actions.startNotificationRequestSuccess.type,
      failedActionType: actions.startNotificationRequestFailed.type,
    });
    // Success here means that the requests were answered, not that each one worked: `data` may
    // hold results that aren't fulfilled, and `subscribeToValues` checks for them. The metadata
    // lets a waiting saga tell this appliance's outcome from another's.
    yield* put(withMeta(actions.startNotificationSuccess({ deviceId, data }), appliance));
  } catch (caught) {
    workerLog.error('Bluetooth startNotification error:', caught);
    const error = Errors.RequestFailed({
      message: 'Failed to process your startNotification request',
      translationKey: 'errors:bluetooth.failedToStartNotification',
    }).promiseError;
    yield* put(withMeta(actions.startNotificationFailed({ deviceId, error }), appliance));
  }
}

/**
 * Mirrors `startNotification`, but its outcome actions carry the bare results or the bare error.
 * The `deviceId` is found only in their metadata.
 */
export function* stopNotification({
  payload: { deviceId, updates },
}: ReturnType<typeof actions.stopNotification>): SagaGenerator<void> {
  const appliance = { deviceId };
  try {
    yield* put(actions.request({ deviceId, request: 'retrieveServices' }));
    const results = yield* sendBleRequests({
      deviceId,
      requestType: 'stopNotification',
      updates,
      successActionType: actions.stopNotificationRequestSuccess.type,
      failedActionType: actions.stopNotificationRequestFailed.type,
    });
    yield* put(withMeta(actions.stopNotificationSuccess(results), appliance));
  } catch (caught) {
    workerLog.error('Bluetooth stopNotification error:', caught);
    const error = Errors.RequestFailed({
      message: 'Failed to process your stopNotification request',
      translationKey: 'errors:bluetooth.failedToStopNotification',
    }).promiseError;
    yield* put(withMeta(actions.stopNotificationFailed(error), appliance));
  }
}

/**
 * Both fields are absent when there was nothing to subscribe to, so callers must test `error` and
 * not take missing `data` for a failure.
 */
interface StepResult {
  data?: BleRequestResult[];
  error?: PromiseError;
}

/** Subscribes to the values named in `updates`. Returns the results, or an error if one of the subscriptions failed. */
export function* subscribeToValues({ device_id: deviceId = '' }: BluetoothDeviceRecord, updates: string[]) {
  // Without names no action is dispatched, and an appliance that lacks all the wanted values
  // passes this step without an error.
  if (updates.length === 0) return {};
  yield* put(actions.startNotification({ deviceId, updates }));
  // The outcome is matched by appliance and not by value names, so setups of the same appliance
  // must run one after another.
  const outcome = yield* takeOutcome(actions.startNotificationSuccess, actions.startNotificationFailed, {
    deviceId,
  });
  if (!outcome.succeeded) return { error: outcome.payload.error };
  const { data } = outcome.payload;
  // One rejected subscription out of three turns the whole result into an error. The other two
  // aren't undone here.
  if (data.every(({ status }) => status === 'fulfilled')) return { data };
  const error = Errors.RequestFailed({
    message: 'Failed to set up notification',
    translationKey: 'errors:bluetooth.failedToSetUpNotification',
  }).promiseError;
  return { error };
}

/**
 * An unknown or absent category gives an empty object, so no names are left to subscribe to and
 * the setup ends without an error.
 */
const characteristicsOf = ({ category_id = '' }: BluetoothDeviceRecord) =>
  actionToCharacteristic[category_id] ?? {};

export function* setupCommandResponseNotification(record: BluetoothDeviceRecord): SagaGenerator<StepResult> {
  const names = Object.keys(characteristicsOf(record)).filter((name) => name.includes('command_response'));
  return yield* subscribeToValues(record, names);
}

/** Subscribes to the named values. Skips values that this kind of appliance doesn't have. */
function* subscribeToSupported(record: BluetoothDeviceRecord, names: readonly string[]) {
  const characteristics = characteristicsOf(record);
  return yield* subscribeToValues(
    record,
    names.filter((name) => name in characteristics),
  );
}

/**
 * Subscribes to alerts. This must happen early, because an appliance sends each alert only once, even if nobody is
 * subscribed.
 */
export const setupAlertNotification = (record: BluetoothDeviceRecord): SagaGenerator<StepResult> =>
  subscribeToSupported(record, BT_NOTIFICATION_NOTIFY_LIST);

const reportNames = ['docked_list', 'probe_data', 'session_data', 'battery_status', 'battery_level'];

/**
 * A suitable manifest version only adds `session_probe_list` to the candidates.
 * `subscribeToSupported` still drops it if the appliance's category has no such characteristic.
 */
export function* setupNotification(record: BluetoothDeviceRecord): SagaGenerator<StepResult> {
  const reportsSessions = shouldSetupSessionListNotify(record.device?.manifest_version);
  return yield* subscribeToSupported(
    record,
    reportsSessions ? [...reportNames, 'session_probe_list'] : reportNames,
  );
}
