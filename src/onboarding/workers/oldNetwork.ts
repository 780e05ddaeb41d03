import { delay, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import { workerLog } from '@/base/log';
import { reconnectAppliance } from '@/devices/bluetooth/reconnectAppliance';
import { getBluetoothRecord } from '@/devices/bluetooth/requestTarget';
import { saveStateNow } from '@/state/access/saveStateNow';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { deviceSelector, isWifiConnectedSelector } from '@/state/device/selectors';
import { getCloudStatus, sendNetworkCommand, waitUntilOnCloud } from './joinProgress';

/** Time limit for the appliance to reach the cloud after it was sent back to its old network. */
const RETURN_MS = 60_000;
/**
 * Pause between two attempts. Also used after the app has started, until the cloud has reported which appliances are
 * online.
 */
export const RETRY_PAUSE_MS = 20_000;
const LONGEST_PAUSE_MS = 5 * 60_000;

const setOldNetwork = (deviceId: string, last_network: string) =>
  put(actions.updateDevice({ deviceId, device: { last_network } }));

function* isOnCloud(deviceId: string) {
  return (yield* getCloudStatus(deviceId)) === CLOUD_STATUS.CONNECTION_ACCEPTED;
}

/**
 * Stores the network over which an appliance reaches the cloud, before the appliance is sent to another network. If the
 * user gives up, the appliance returns to the stored network, so that the user still gets reports about their food.
 * Returns the name of the current network.
 */
export function* storeOldNetwork(deviceId: string): SagaGenerator<string> {
  const { network, last_network = '' } = (yield* getBluetoothRecord(deviceId)) ?? {};
  if (!network?.connected || !network.ssid) return last_network;
  if (yield* isOnCloud(deviceId)) {
    yield* setOldNetwork(deviceId, network.ssid);
    saveStateNow();
  }
  return network.ssid;
}

export function* clearOldNetwork(deviceId: string): SagaGenerator<void> {
  yield* setOldNetwork(deviceId, '');
}

export function* getOldNetwork(deviceId: string): SagaGenerator<string> {
  return (yield* getBluetoothRecord(deviceId))?.last_network ?? '';
}

function* sendTo(ssid: string, deviceId: string) {
  try {
    yield* reconnectAppliance({ deviceId });
    // Send only the network's name, because the appliance still knows the password.
    const commandError = yield* sendNetworkCommand(deviceId, { connect: ssid });
    if (commandError) throw commandError;
    yield* race({ isBack: waitUntilOnCloud(deviceId), timeout: delay(RETURN_MS) });
  } catch (error) {
    workerLog.warn('An appliance failed to return to its old network:', error);
  }
}

/**
 * Sends an appliance back to its old network until it has reached the cloud again. Does nothing if it had no network.
 */
export function* returnToOldNetwork(deviceId: string, firstPauseMs = 0): SagaGenerator<void> {
  let pauseMs = firstPauseMs;
  while (true) {
    if (pauseMs > 0) yield* race({ isBack: waitUntilOnCloud(deviceId), pause: delay(pauseMs) });
    const ssid = yield* getOldNetwork(deviceId);
    // Stop if the appliance is no longer in the account: it may have another owner now.
    if (!ssid || !(yield* select(deviceSelector, { deviceId }))) return;
    // Ignore the reported connection at first: the appliance has only just left its old network, and may still be
    // reported as connected.
    const isWifiConnected = pauseMs > 0 && (yield* select(isWifiConnectedSelector, { deviceId }));
    if (isWifiConnected || (yield* isOnCloud(deviceId))) {
      yield* clearOldNetwork(deviceId);
      return;
    }
    yield* sendTo(ssid, deviceId);
    pauseMs = Math.min(pauseMs * 2 || RETRY_PAUSE_MS, LONGEST_PAUSE_MS);
  }
}
