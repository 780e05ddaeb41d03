import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { CLOUD_STATUS, WifiStatus } from '@/base/catalogue/statusCodes';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getBluetoothRecord, getPeripheralId, updateBothRecords } from '@/devices/bluetooth/requestTarget';
import { deviceHasConnected, getDeviceIdFromTopic } from '@/devices/protocol/cloud/topics';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { NetworkLogin } from '@/state/bluetooth/types';
import type { DeviceNetwork } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { hasWifiReports, restoreWifiSetup } from './wifiSetup';

/**
 * This module follows an appliance that is joining a network. The appliance reports its progress over Bluetooth, and
 * the cloud reports when the appliance has arrived.
 */

const { ATTEMPT_CONNECTING, CONNECTION_ACCEPTED } = CLOUD_STATUS;

/** Time to wait after a lost connection, until all parts of the app know of the loss. */
const LOSS_PAUSE_MS = 500;
/** Time to wait for the cloud's report if the appliance can't be reached over Bluetooth. */
const ALONE_MS = 20_000;

// The command to join a network contains the Wi-Fi password. It must never appear in logs, events or reports.

/**
 * IDs of the appliances that have accepted their latest command to join a network. Before that, an appliance's reports
 * are about its previous network.
 */
const sent = new Set<string>();

export const hasAcceptedJoinCommand = (deviceId: string) => sent.has(deviceId);

/** Call this when a new attempt starts, because the appliance hasn't accepted its command yet. */
export const clearAcceptedJoinCommand = (deviceId: string) => void sent.delete(deviceId);

/** Sends the command to join or forget a network. Returns the error if the appliance didn't accept it. */
export function* sendNetworkCommand(
  deviceId: string,
  command: { connect: NetworkLogin | string } | { forget: string },
): SagaGenerator<PromiseError | undefined> {
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates: ['set_wifi_network'], values: [command], requestId }));
  // Wait without a time limit, because every write ends with a response or an error.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if ('connect' in command) {
    if (!error) sent.add(deviceId);
    // Reset the appliance's state, which still describes the previous network. Only skip this if the appliance has
    // refused the command. Otherwise it may be joining the new network now, even if the connection was lost.
    const connectingState = { status: { cloud_status: ATTEMPT_CONNECTING }, is_wifi_connected: 0 };
    const hasRefused = error && (yield* hasWifiReports(deviceId));
    if (!hasRefused) yield* updateBothRecords(deviceId, { ...connectingState, network: { connected: 0 } });
  }
  return error ? getPromiseError(error) : undefined;
}

export function* getCloudStatus(deviceId: string): SagaGenerator<number> {
  return Number((yield* getBluetoothRecord(deviceId))?.status?.cloud_status ?? ATTEMPT_CONNECTING);
}

/** Waits until the appliance has joined the network or reports why it couldn't. Has no timeout. */
export function* waitForNetworkStatus(
  deviceId: string,
  { ssid }: NetworkLogin,
): SagaGenerator<DeviceNetwork> {
  const { device } = yield* takePayload(
    actions.updateDevice,
    (report) =>
      report.deviceId === deviceId &&
      report.device?.network?.ssid === ssid &&
      // Ignore the report that the appliance has left a network on purpose: it leaves in order to join the new one.
      (Boolean(report.device.network.connected) ||
        report.device.network.reason !== WifiStatus.INTENTIONAL_DISCONNECT),
  );
  return device?.network ?? {};
}

/** Waits until the cloud reports that the appliance has connected. The cloud sends this report only once. */
function* waitForCloudReport(deviceId: string) {
  yield* takePayload(
    wifiActionCreators.handlePubSubUpdate,
    ({ topic }) => deviceHasConnected(topic) && getDeviceIdFromTopic(topic) === deviceId,
  );
  yield* put(actions.updateDevice({ deviceId, device: { status: { cloud_status: CONNECTION_ACCEPTED } } }));
}

/** Waits until the appliance has reached the cloud or given up. Has no timeout. */
export function* waitForCloudStatus(
  deviceId: string,
  isAwaited = (status: number) => status !== ATTEMPT_CONNECTING,
): SagaGenerator<number> {
  while (true) {
    const status = yield* getCloudStatus(deviceId);
    if (isAwaited(status)) return status;
    yield* race({
      byBluetooth: takePayload(
        actions.updateDevice,
        (report) => report.deviceId === deviceId && report.device?.status?.cloud_status !== undefined,
      ),
      byCloud: waitForCloudReport(deviceId),
    });
  }
}

export const waitUntilOnCloud = (deviceId: string) =>
  waitForCloudStatus(deviceId, (status) => status === CONNECTION_ACCEPTED);

function* waitForDisconnect(deviceId: string) {
  const id = yield* getPeripheralId(deviceId);
  yield* takePayload(actions.handleDisconnectPeripheral, ({ peripheral }) => peripheral === id);
}

/**
 * Restores the Bluetooth connection each time it is lost, and requests the appliance's reports again. If the connection
 * can't be restored, gives the cloud enough time to report the appliance, then returns.
 */
export function* keepBluetoothConnected(deviceId: string): SagaGenerator<true> {
  while (true) {
    if (yield* hasWifiReports(deviceId)) yield* waitForDisconnect(deviceId);
    yield* delay(LOSS_PAUSE_MS);
    try {
      yield* restoreWifiSetup(deviceId);
    } catch (error) {
      workerLog.warn('Failed to restore the Bluetooth connection during a network change:', error);
      yield* delay(ALONE_MS);
      return true;
    }
  }
}
