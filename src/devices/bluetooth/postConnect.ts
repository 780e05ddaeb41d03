import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { isLanguageSettingsSupported } from '@/base/catalogue/features';
import { hubSettings } from '@/base/catalogue/settings';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import type { PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { reconnectPubSubClient } from '@/devices/iot/connection';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { BleRequestResult, BluetoothDeviceRecord } from '@/state/bluetooth/types';
import { featureCompatibilitiesSelector } from '@/state/device/selectors';
import {
  setupAlertNotification,
  setupCommandResponseNotification,
  setupNotification,
  subscribeToValues,
} from './notifications';
import { getBluetoothRecord } from './requestTarget';
import { resumeScanning } from './scanGate';

interface Circumstances {
  isReconnect?: boolean;
  isOnboarding?: boolean;
}

const settings = hubSettings.filter(
  ({ bluetooth, isSkippedAfterConnecting }) => bluetooth && !isSkippedAfterConnecting,
);

const isHub = ({ device }: BluetoothDeviceRecord) => thermometerTypes.includes(device?.model_number ?? '');

function listUpdates(record: BluetoothDeviceRecord, isOnboarding: boolean): string[] {
  const { hw_version, serial_number } = record.device ?? {};
  return [
    'cloud_status',
    // Skip values that the onboarding has already read.
    ...(isOnboarding ? [] : ['manifest_version', 'device_name']),
    ...(isHub(record)
      ? [
          'docked_list',
          'registered_list',
          'session_probe_list',
          'battery_level',
          'battery_status',
          ...settings.map(({ name }) => name),
          ...(hw_version ? [] : ['hw_version']),
          ...(serial_number ? [] : ['serial_number']),
        ]
      : []),
  ];
}

function* setUpHub(
  record: BluetoothDeviceRecord,
  results: BleRequestResult[],
  { isReconnect, isOnboarding = false }: Circumstances,
) {
  const { device_id: deviceId = '' } = record;
  const sendSystemCommand = (command: string, value: Record<string, unknown>) =>
    put(actions.writeCommand({ deviceId, service: 'system', command, values: [value] }));
  const cloudStatus = results.find(({ update }) => update === 'cloud_status')?.value;
  const isOnCloud = cloudStatus === CLOUD_STATUS.CONNECTION_ACCEPTED;
  // Set the appliance's clock, unless the appliance is connected to the cloud, which sets it.
  if (!isOnCloud) yield* sendSystemCommand('set-epoch-time', { epochTime: Date.now() });
  else if (!isReconnect) yield* reconnectPubSubClient();
  const hasLanguage = isLanguageSettingsSupported({
    device: record,
    compatibilities: yield* select(featureCompatibilitiesSelector),
    appVersion: yield* select((state) => state.App.deviceInfo.APP_VERSION),
  });
  if (hasLanguage) yield* sendSystemCommand('get-language', { isSettingLanguage: isOnboarding });
}

/** Reads the appliance's current values. A hub is also set up. */
export function* retrieveDeviceInfo(
  record: BluetoothDeviceRecord,
  circumstances: Circumstances,
): SagaGenerator<{ data?: BleRequestResult[]; error?: PromiseError }> {
  try {
    const { device_id: deviceId = '' } = record;
    const updates = listUpdates(record, circumstances.isOnboarding ?? false);
    const requestId = getRequestId();
    yield* put(actions.read({ deviceId, updates, requestId }));
    // No time limit is needed, because the app reports an outcome for every read request.
    const { data, error } = yield* waitForCommandResponse(requestId, deviceId);
    if (error) return { error: error as PromiseError };
    const results = data as BleRequestResult[];
    // Use the latest record, because the set-up of a hub depends on its firmware version, which may have been read only
    // now.
    const known = (yield* getBluetoothRecord(deviceId)) ?? record;
    if (isHub(known)) yield* setUpHub(known, results, circumstances);
    return { data: results };
  } catch (error) {
    workerLog.error('retrieveDeviceInfo error:', error);
    return {};
  }
}

/**
 * Subscribes to a hub's cloud status. Otherwise the phone wouldn't notice that the hub has left its Wi-Fi, and would
 * leave alerts to the cloud. If the subscription fails, the hub can still be used.
 */
function* followCloudStatus(
  record: BluetoothDeviceRecord,
  { isOnboarding }: Circumstances,
): SagaGenerator<{ error?: PromiseError }> {
  // Skip this during the onboarding, which subscribes to the cloud status itself.
  if (isHub(record) && !isOnboarding) yield* subscribeToValues(record, ['cloud_status']);
  return {};
}

/**
 * Steps of the set-up, in order. The subscription to alerts comes before the reading of values, which takes long, above
 * all if the phone falls asleep meanwhile.
 */
const steps = [
  setupCommandResponseNotification,
  setupAlertNotification,
  followCloudStatus,
  retrieveDeviceInfo,
  setupNotification,
];

/** Sets up a connected appliance, so that it sends its reports and accepts commands. */
export function* postConnect(
  record: BluetoothDeviceRecord,
  circumstances: Circumstances,
): SagaGenerator<{ success: boolean; error?: unknown }> {
  try {
    const { device_id: deviceId = '' } = record;
    for (const step of steps) {
      // Read the record again for each step, because the step before may have updated it.
      const { error } = yield* step((yield* getBluetoothRecord(deviceId)) ?? record, circumstances);
      if (error) return { success: false, error };
    }
    yield* resumeScanning();
    return { success: true };
  } catch (error) {
    return { success: false, error };
  }
}
