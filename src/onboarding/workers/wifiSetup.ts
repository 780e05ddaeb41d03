import { put, type SagaGenerator, take, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { shouldUpdateMTU } from '@/devices/bluetooth/connect';
import { subscribeToValues } from '@/devices/bluetooth/notifications';
import { reconnectAppliance } from '@/devices/bluetooth/reconnectAppliance';
import { getBluetoothRecord, getPeripheralId } from '@/devices/bluetooth/requestTarget';
import { startInterval } from '@/devices/iot/channels';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { getAnalyticsMessage, logWifiEvent, mustJoinWifi } from './steps';

const NETWORKS_PERIOD_MS = 5000;
const NETWORK_INFO_PERIOD_MS = 4000;

/**
 * IDs of the peripherals that report their Wi-Fi state. The reports end with the Bluetooth connection, and don't resume
 * when it is restored.
 */
const reportingPeripherals = new Set<string>();

export function* watchDisconnects() {
  reportingPeripherals.clear();
  yield* takeEvery(
    actions.handleDisconnectPeripheral,
    ({ payload }) => void reportingPeripherals.delete(payload.peripheral),
  );
}

function* restoreConnection(deviceId: string): SagaGenerator<void> {
  yield* reconnectAppliance({ deviceId, isOnboarding: yield* mustJoinWifi(deviceId) });
}

export function* hasWifiReports(deviceId: string): SagaGenerator<boolean> {
  return reportingPeripherals.has(yield* getPeripheralId(deviceId));
}

/** Restores a lost connection, and requests the appliance's reports again. */
export function* restoreWifiSetup(deviceId: string): SagaGenerator<void> {
  yield* restoreConnection(deviceId);
  if (!(yield* hasWifiReports(deviceId))) yield* requestWifiReports(deviceId);
}

function* requestWifiReports(deviceId: string): SagaGenerator<void> {
  const updates = ['generation', 'network_info', 'saved_network', 'scanned_network'];
  if (yield* mustJoinWifi(deviceId)) updates.push('signature', 'wifi_mode');
  const requestId = getRequestId();
  yield* put(actions.read({ deviceId, updates, requestId }));
  // Wait without a time limit, because every read ends with a response or an error.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if (error) throw error;

  const reportedFields = ['cloud_status', 'wifi_mode'];
  if (yield* shouldUpdateMTU(deviceId)) reportedFields.push('network_info');
  const outcome = yield* subscribeToValues(
    (yield* getBluetoothRecord(deviceId)) ?? { device_id: deviceId },
    reportedFields,
  );
  if (outcome.error) {
    throw Errors.RequestFailed({
      message: 'Failed to set up notification',
      translationKey: 'errors:bluetooth.failedToSetUpNotification',
    });
  }
  reportingPeripherals.add(yield* getPeripheralId(deviceId));
}

/** Makes the appliance start to report its Wi-Fi state. */
export function* initializeWifiSetup({
  deviceId,
}: ReturnType<typeof actions.initializeWifiSetup>['payload']): SagaGenerator<void> {
  const own = { deviceId };
  try {
    yield* restoreConnection(deviceId);
    yield* requestWifiReports(deviceId);
    yield* put(withMeta(actions.initializeWifiSetupSuccess(true), own));
  } catch (error) {
    workerLog.error('initializeWifiSetup error:', error);
    yield* put(withMeta(actions.initializeWifiSetupFailed(getPromiseError(error)), own));
    yield* logWifiEvent('device.wifi.connect_failed', deviceId, {
      error: `Initialize wifi setup: ${getAnalyticsMessage(error)}`,
    });
  }
}

interface Poll {
  deviceId: string;
  /** Despite its name, the interval between two reads in ms. */
  seconds?: number;
}

/** Reads values periodically until it is cancelled. Skips periods during which a read is still running. */
function* poll(deviceId: string, updates: string[], periodMs: number): SagaGenerator<void> {
  const ticks = startInterval(periodMs);
  try {
    while (true) {
      yield* take(ticks);
      const own = { deviceId, requestId: getRequestId() };
      yield* put(actions.read({ ...own, updates }));
      yield* takeOutcome(actions.readSuccess, actions.readFailed, own);
    }
  } finally {
    ticks.close();
  }
}

/** Keeps the list of networks in the appliance's range up to date. */
export function* wifiNetworkTimer({
  deviceId,
  seconds: periodMs = NETWORKS_PERIOD_MS,
}: Poll): SagaGenerator<void> {
  const reportsNetwork = yield* shouldUpdateMTU(deviceId);
  const updates = reportsNetwork ? ['scanned_network'] : ['scanned_network', 'network_info'];
  yield* poll(deviceId, updates, periodMs);
}

/** Regularly asks the appliance which network it uses, because the first cookers don't report it by themselves. */
export function* networkInfoTimer({
  deviceId,
  seconds: periodMs = NETWORK_INFO_PERIOD_MS,
}: Poll): SagaGenerator<void> {
  yield* poll(deviceId, ['network_info'], periodMs);
}
