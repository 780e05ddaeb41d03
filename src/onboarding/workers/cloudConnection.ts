import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { CLOUD_STATUS, WifiStatus } from '@/base/catalogue/statusCodes';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { shouldUpdateMTU } from '@/devices/bluetooth/connect';
import { getCloudError, getWifiError } from '@/devices/bluetooth/linkErrors';
import { getPeripheralId, getRecord } from '@/devices/bluetooth/requestTarget';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { NetworkLogin } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceNetwork } from '@/state/device/types';
import { delegate, getAnalyticsMessage, logWifiEvent, mustJoinWifi } from './steps';

const JOIN_LIMIT_MS = 120_000;
const CLOUD_LIMIT_MS = 10_000;

// The requests below carry the password of somebody's Wi-Fi. No log, event or report may hold them.

/** Answers why the appliance didn't take the order. */
function* setNetwork(deviceId: string, order: { connect: NetworkLogin | string } | { forget: string }) {
  const requestId = getRequestId();
  yield* put(actions.write({ deviceId, updates: ['set_wifi_network'], values: [order], requestId }));
  // A write always ends by itself.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  return error ? getPromiseError(error) : undefined;
}

/** Else the appliance would try a wrong password for ever. */
export function* forgetNetwork(deviceId: string, { ssid }: NetworkLogin): SagaGenerator<void> {
  const failure = yield* setNetwork(deviceId, { forget: ssid });
  if (failure) workerLog.warn('A network is not forgotten:', failure);
}

/**
 * Through which network an appliance reached the cloud before it was sent to another one. Whoever gives up after a wrong
 * password would hear nothing of their dinner any more.
 */
const lastNetworks = new Map<string, string>();

function* rememberNetwork(deviceId: string): SagaGenerator<void> {
  const { network, status } = (yield* getRecord(deviceId)) ?? {};
  const isOnCloud = Number(status?.cloud_status) === CLOUD_STATUS.CONNECTION_ACCEPTED;
  if (network?.connected && network.ssid && isOnCloud) lastNetworks.set(deviceId, network.ssid);
}

/** Sends the appliance back to where it was. It still knows that password. */
function* returnToLastNetwork(deviceId: string, { ssid }: NetworkLogin): SagaGenerator<void> {
  const last = lastNetworks.get(deviceId);
  if (!last || last === ssid) return;
  const failure = yield* setNetwork(deviceId, { connect: last });
  if (failure) workerLog.warn('An appliance does not return to its network:', failure);
}

/** Waits without end until the appliance is on the network, or says why it isn't. */
export function* waitForNetworkStatus(
  deviceId: string,
  { ssid }: NetworkLogin,
): SagaGenerator<DeviceNetwork> {
  const { device } = yield* takePayload(
    actions.notify,
    (told) =>
      told.deviceId === deviceId &&
      told.update === 'network_info' &&
      told.device?.network?.ssid === ssid &&
      // It leaves a network because it was told to join another.
      (Boolean(told.device.network.connected) ||
        told.device.network.reason !== WifiStatus.INTENTIONAL_DISCONNECT),
  );
  return device?.network ?? {};
}

/** Waits without end until the appliance has reached the cloud, or has given up. */
export function* waitForCloudStatus(deviceId: string): SagaGenerator<number> {
  const readStatus = (told: ReturnType<typeof actions.notify>['payload']) =>
    told.deviceId === deviceId && told.update === 'cloud_status'
      ? told.device?.status?.cloud_status
      : undefined;
  const told = yield* takePayload(actions.notify, (candidate) => {
    const status = readStatus(candidate);
    return status !== undefined && status !== CLOUD_STATUS.ATTEMPT_CONNECTING;
  });
  return Number(readStatus(told));
}

/** Nobody tells any more how it goes on. */
function* waitForLinkLoss(deviceId: string) {
  const id = yield* getPeripheralId(deviceId);
  return yield* takePayload(actions.handleDisconnectPeripheral, ({ peripheral }) => peripheral === id);
}

/** Answers why the appliance isn't on the network. */
function* join(request: ReturnType<typeof actions.connectToWifi>['payload']) {
  const { deviceId, network, networkSaved } = request;
  yield* rememberNetwork(deviceId);
  const refusal = yield* setNetwork(deviceId, { connect: networkSaved ? network.ssid : network });
  if (refusal) {
    yield* forgetNetwork(deviceId, network);
    return refusal;
  }
  const tellsNetwork = yield* shouldUpdateMTU(deviceId);
  if (!tellsNetwork) yield* put(actions.startNetworkInfoTimer({ deviceId }));
  const { status, isLost } = yield* race({
    status: waitForNetworkStatus(deviceId, network),
    isLost: waitForLinkLoss(deviceId),
    timeout: delay(JOIN_LIMIT_MS),
  });
  if (!tellsNetwork) yield* put(actions.stopNetworkInfoTimer());
  if (status?.connected) return undefined;
  if (isLost) return Errors.ConnectionFailed().promiseError;
  if (status) {
    yield* forgetNetwork(deviceId, network);
    yield* returnToLastNetwork(deviceId, network);
  }
  return getWifiError(status?.reason, !status);
}

/** Brings the appliance into a Wi-Fi. */
export function* connectToWifi(
  request: ReturnType<typeof actions.connectToWifi>['payload'],
): SagaGenerator<void> {
  const own = { deviceId: request.deviceId };
  let failure: PromiseError | undefined;
  try {
    failure = yield* join(request);
  } catch (error) {
    workerLog.error('connectToWifi error:', error);
    failure = getPromiseError(error);
  }
  yield* put(
    withMeta(failure ? actions.connectToWifiFailed(failure) : actions.connectToWifiSuccess(true), own),
  );
}

/** Only a registered appliance can say on the Wi-Fi whose it is. */
export function* registerAndConnectToWifi(
  request: ReturnType<typeof actions.registerAndConnectToWifi>['payload'],
): SagaGenerator<void> {
  const { deviceId, isChangeNetwork } = request;
  const failure =
    (yield* delegate(
      actions.registerDeviceAndSubscribe({ deviceId, isChangeNetwork }),
      actions.registerDeviceAndSubscribeSuccess,
      actions.registerDeviceAndSubscribeFailed,
    )) ??
    (yield* delegate(
      actions.connectToWifi(request),
      actions.connectToWifiSuccess,
      actions.connectToWifiFailed,
    ));
  yield* put(
    withMeta(
      failure
        ? actions.registerAndConnectToWifiFailed(failure)
        : actions.registerAndConnectToWifiSuccess(true),
      { deviceId },
    ),
  );
}

interface Failure {
  error: PromiseError;
  /** Only analytics asks for the rest. */
  description: string;
  cloud_status?: number;
}

function* reachCloud(request: ReturnType<typeof actions.connectToCloud>['payload']) {
  const { deviceId, network } = request;
  const isFirst = yield* mustJoinWifi(deviceId);
  const error = yield* delegate(
    actions.registerAndConnectToWifi(request),
    actions.registerAndConnectToWifiSuccess,
    actions.registerAndConnectToWifiFailed,
  );
  if (error) return { error, description: getAnalyticsMessage(error) } satisfies Failure;
  const { status } = yield* race({ status: waitForCloudStatus(deviceId), timeout: delay(CLOUD_LIMIT_MS) });
  if (status !== CLOUD_STATUS.CONNECTION_ACCEPTED) {
    // A silent one may still be on its way.
    if (status !== undefined) yield* returnToLastNetwork(deviceId, network);
    const failure = getCloudError(status, status === undefined);
    return { error: failure, description: failure.message, cloud_status: status } satisfies Failure;
  }
  lastNetworks.delete(deviceId);
  if (isFirst) yield* put(deviceActionCreators.activateWarranty({ deviceId }));
  return undefined;
}

/** Registers the appliance, brings it into a Wi-Fi and waits until the cloud has accepted it. */
export function* connectToCloud(
  request: ReturnType<typeof actions.connectToCloud>['payload'],
): SagaGenerator<void> {
  const { deviceId } = request;
  const own = { deviceId };
  let failure: Failure | undefined;
  try {
    failure = yield* reachCloud(request);
  } catch (error) {
    workerLog.error('connectToCloud error:', error);
    failure = { error: getPromiseError(error), description: getAnalyticsMessage(error) };
  }
  if (failure) {
    const { error, description, ...details } = failure;
    yield* logWifiEvent('device.wifi.connect_failed', deviceId, { error: description, ...details });
    yield* put(withMeta(actions.connectToCloudFailed(error), own));
    return;
  }
  yield* logWifiEvent('device.wifi.connect_success', deviceId);
  yield* put(withMeta(actions.connectToCloudSuccess(true), own));
}
