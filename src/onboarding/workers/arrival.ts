import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { CLOUD_STATUS, WifiStatus } from '@/base/catalogue/statusCodes';
import { getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getPeripheralId, getRecord, updateBoth } from '@/devices/bluetooth/requestTarget';
import { deviceHasConnected, getDeviceIdFromTopic } from '@/devices/protocol/cloud/topics';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { NetworkLogin } from '@/state/bluetooth/types';
import type { DeviceNetwork } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { hasWifiReports, restoreWifiSetup } from './wifiSetup';

/** Where an appliance is on its way into a network, as it says itself over Bluetooth or as the cloud does. */

const { ATTEMPT_CONNECTING, CONNECTION_ACCEPTED } = CLOUD_STATUS;

/** By then everybody knows that a link is lost. */
const LOSS_PAUSE_MS = 500;
/** So long the cloud alone may still say that the appliance has come. */
const ALONE_MS = 20_000;

// Orders carry the password of somebody's Wi-Fi. No log, event or report may hold them.

/** Appliances that have taken the latest order to join a network. What any other says is true of the network that it had. */
const sent = new Set<string>();

export const isOnItsWay = (deviceId: string) => sent.has(deviceId);

/** A person who begins anew has sent nothing yet. */
export const forgetOrder = (deviceId: string) => void sent.delete(deviceId);

/** Answers why the appliance didn't take the order. */
export function* setNetwork(
  deviceId: string,
  order: { connect: NetworkLogin | string } | { forget: string },
): SagaGenerator<PromiseError | undefined> {
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates: ['set_wifi_network'], values: [order], requestId }));
  // A write always ends by itself.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if ('connect' in order) {
    if (!error) sent.add(deviceId);
    // Where the link was lost, it may be on its way, too. What was true of its last network is no sign that it has come.
    const onItsWay = { status: { cloud_status: ATTEMPT_CONNECTING }, is_wifi_connected: 0 };
    const hasRefused = error && (yield* hasWifiReports(deviceId));
    if (!hasRefused) yield* updateBoth(deviceId, { ...onItsWay, network: { connected: 0 } });
  }
  return error ? getPromiseError(error) : undefined;
}

export function* getCloudStatus(deviceId: string): SagaGenerator<number> {
  return Number((yield* getRecord(deviceId))?.status?.cloud_status ?? ATTEMPT_CONNECTING);
}

/** Waits without end until the appliance is on the network, or says why it isn't. */
export function* waitForNetworkStatus(
  deviceId: string,
  { ssid }: NetworkLogin,
): SagaGenerator<DeviceNetwork> {
  const { device } = yield* takePayload(
    actions.updateDevice,
    (told) =>
      told.deviceId === deviceId &&
      told.device?.network?.ssid === ssid &&
      // It leaves a network because it was told to join another.
      (Boolean(told.device.network.connected) ||
        told.device.network.reason !== WifiStatus.INTENTIONAL_DISCONNECT),
  );
  return device?.network ?? {};
}

/** The cloud says so once, as soon as the appliance has come to it. */
function* waitForCloudsWord(deviceId: string) {
  yield* takePayload(
    wifiActionCreators.handlePubSubUpdate,
    ({ topic }) => deviceHasConnected(topic) && getDeviceIdFromTopic(topic) === deviceId,
  );
  yield* put(actions.updateDevice({ deviceId, device: { status: { cloud_status: CONNECTION_ACCEPTED } } }));
}

/** Waits without end until the appliance has reached the cloud, or has given up. */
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
        (told) => told.deviceId === deviceId && told.device?.status?.cloud_status !== undefined,
      ),
      byCloud: waitForCloudsWord(deviceId),
    });
  }
}

export const waitUntilOnCloud = (deviceId: string) =>
  waitForCloudStatus(deviceId, (status) => status === CONNECTION_ACCEPTED);

function* waitForLinkLoss(deviceId: string) {
  const id = yield* getPeripheralId(deviceId);
  yield* takePayload(actions.handleDisconnectPeripheral, ({ peripheral }) => peripheral === id);
}

/** Over a new link the appliance tells nothing until it is asked to. Ends when nobody tells any more how it goes on. */
export function* keepLink(deviceId: string): SagaGenerator<true> {
  while (true) {
    if (yield* hasWifiReports(deviceId)) yield* waitForLinkLoss(deviceId);
    yield* delay(LOSS_PAUSE_MS);
    try {
      yield* restoreWifiSetup(deviceId);
    } catch (error) {
      workerLog.warn('An appliance on its way into a network is out of reach:', error);
      yield* delay(ALONE_MS);
      return true;
    }
  }
}
