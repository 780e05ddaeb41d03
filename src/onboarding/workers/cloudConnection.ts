import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { CLOUD_STATUS } from '@/base/catalogue/statusCodes';
import { Errors, getPromiseError, type PromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { shouldUpdateMTU } from '@/devices/bluetooth/connect';
import { getCloudError, getWifiError } from '@/devices/bluetooth/linkErrors';
import { withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import type { NetworkLogin } from '@/state/bluetooth/types';
import { deviceActionCreators } from '@/state/device/actions';
import {
  keepBluetoothConnected,
  sendNetworkCommand,
  waitForCloudStatus,
  waitForNetworkStatus,
  waitUntilOnCloud,
} from './joinProgress';
import { clearOldNetwork, storeOldNetwork } from './oldNetwork';
import { dispatchAndWait, getAnalyticsMessage, logWifiEvent, mustJoinWifi } from './steps';
import { hasWifiReports, restoreWifiSetup } from './wifiSetup';

const JOIN_LIMIT_MS = 120_000;
const CLOUD_LIMIT_MS = 10_000;

/**
 * Makes the appliance forget a network that it couldn't join. Otherwise it would retry a wrong password forever. The
 * network that the appliance used before is kept: its password is right, and the appliance may return to it.
 */
function* forgetNetwork(deviceId: string, { ssid }: NetworkLogin, ownSsid: string): SagaGenerator<void> {
  if (ssid === ownSsid) return;
  const failure = yield* sendNetworkCommand(deviceId, { forget: ssid });
  if (failure) workerLog.warn('An appliance failed to forget a network:', failure);
}

/**
 * Sends the command to join a network. If the connection was lost meanwhile, the command is sent again, which does no
 * harm if the first one had arrived.
 */
function* sendToNetwork(deviceId: string, login: NetworkLogin | string) {
  const commandError = yield* sendNetworkCommand(deviceId, { connect: login });
  if (!commandError || (yield* hasWifiReports(deviceId))) return commandError;
  yield* restoreWifiSetup(deviceId);
  return yield* sendNetworkCommand(deviceId, { connect: login });
}

/** Makes the appliance join a network. Returns the error if it didn't. */
function* join(request: ReturnType<typeof actions.connectToWifi>['payload']) {
  const { deviceId, network, networkSaved } = request;
  const ownSsid = yield* storeOldNetwork(deviceId);
  const commandError = yield* sendToNetwork(deviceId, networkSaved ? network.ssid : network);
  if (commandError) {
    yield* forgetNetwork(deviceId, network, ownSsid);
    return commandError;
  }
  const reportsNetwork = yield* shouldUpdateMTU(deviceId);
  if (!reportsNetwork) yield* put(actions.startNetworkInfoTimer({ deviceId }));
  const { status, isOnCloud, isLost } = yield* race({
    status: waitForNetworkStatus(deviceId, network),
    isOnCloud: waitUntilOnCloud(deviceId),
    isLost: keepBluetoothConnected(deviceId),
    timeout: delay(JOIN_LIMIT_MS),
  });
  if (!reportsNetwork) yield* put(actions.stopNetworkInfoTimer());
  if (status?.connected || isOnCloud) return undefined;
  if (isLost) return Errors.ConnectionFailed().promiseError;
  if (status) yield* forgetNetwork(deviceId, network, ownSsid);
  return getWifiError(status?.reason, !status);
}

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

/**
 * Registers the appliance, then connects it to a Wi-Fi network. Only a registered appliance can tell the cloud who its
 * owner is.
 */
export function* registerAndConnectToWifi(
  request: ReturnType<typeof actions.registerAndConnectToWifi>['payload'],
): SagaGenerator<void> {
  const { deviceId, isChangeNetwork } = request;
  const failure =
    (yield* dispatchAndWait(
      actions.registerDeviceAndSubscribe({ deviceId, isChangeNetwork }),
      actions.registerDeviceAndSubscribeSuccess,
      actions.registerDeviceAndSubscribeFailed,
    )) ??
    (yield* dispatchAndWait(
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
  /** Reason for the failure. Only used for analytics, like `cloud_status`. */
  description: string;
  cloud_status?: number;
}

function* reachCloud(request: ReturnType<typeof actions.connectToCloud>['payload']) {
  const { deviceId } = request;
  const error = yield* dispatchAndWait(
    actions.registerAndConnectToWifi(request),
    actions.registerAndConnectToWifiSuccess,
    actions.registerAndConnectToWifiFailed,
  );
  if (error) return { error, description: getAnalyticsMessage(error) } satisfies Failure;
  const { status } = yield* race({
    status: waitForCloudStatus(deviceId),
    isLost: keepBluetoothConnected(deviceId),
    timeout: delay(CLOUD_LIMIT_MS),
  });
  if (status === CLOUD_STATUS.CONNECTION_ACCEPTED) return undefined;
  const failure = getCloudError(status, status === undefined);
  return { error: failure, description: failure.message, cloud_status: status } satisfies Failure;
}

/** Completes the connection of an appliance that has reached the cloud, even if this happened after the timeout. */
export function* completeCloudConnection(deviceId: string): SagaGenerator<void> {
  yield* clearOldNetwork(deviceId);
  if (yield* mustJoinWifi(deviceId)) yield* put(deviceActionCreators.activateWarranty({ deviceId }));
  yield* logWifiEvent('device.wifi.connect_success', deviceId);
  yield* put(withMeta(actions.connectToCloudSuccess(true), { deviceId }));
}

/** Registers the appliance, connects it to a Wi-Fi network, and waits until the cloud has accepted it. */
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
  yield* completeCloudConnection(deviceId);
}
