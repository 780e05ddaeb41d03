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
import { keepLink, setNetwork, waitForCloudStatus, waitForNetworkStatus, waitUntilOnCloud } from './arrival';
import { forgetOldNetwork, keepOldNetwork } from './oldNetwork';
import { delegate, getAnalyticsMessage, logWifiEvent, mustJoinWifi } from './steps';
import { hasWifiReports, restoreWifiSetup } from './wifiSetup';

const JOIN_LIMIT_MS = 120_000;
const CLOUD_LIMIT_MS = 10_000;

/** Else the appliance would try a wrong password for ever. The network that it had it knows by a good one, and may return. */
function* forgetNetwork(deviceId: string, { ssid }: NetworkLogin, ownSsid: string): SagaGenerator<void> {
  if (ssid === ownSsid) return;
  const failure = yield* setNetwork(deviceId, { forget: ssid });
  if (failure) workerLog.warn('A network is not forgotten:', failure);
}

/** An order may have been lost with the link. Sent twice, it is still one. */
function* sendToNetwork(deviceId: string, login: NetworkLogin | string) {
  const refusal = yield* setNetwork(deviceId, { connect: login });
  if (!refusal || (yield* hasWifiReports(deviceId))) return refusal;
  yield* restoreWifiSetup(deviceId);
  return yield* setNetwork(deviceId, { connect: login });
}

/** Answers why the appliance isn't on the network. */
function* join(request: ReturnType<typeof actions.connectToWifi>['payload']) {
  const { deviceId, network, networkSaved } = request;
  const ownSsid = yield* keepOldNetwork(deviceId);
  const refusal = yield* sendToNetwork(deviceId, networkSaved ? network.ssid : network);
  if (refusal) {
    yield* forgetNetwork(deviceId, network, ownSsid);
    return refusal;
  }
  const tellsNetwork = yield* shouldUpdateMTU(deviceId);
  if (!tellsNetwork) yield* put(actions.startNetworkInfoTimer({ deviceId }));
  const { status, isOnCloud, isLost } = yield* race({
    status: waitForNetworkStatus(deviceId, network),
    isOnCloud: waitUntilOnCloud(deviceId),
    isLost: keepLink(deviceId),
    timeout: delay(JOIN_LIMIT_MS),
  });
  if (!tellsNetwork) yield* put(actions.stopNetworkInfoTimer());
  if (status?.connected || isOnCloud) return undefined;
  if (isLost) return Errors.ConnectionFailed().promiseError;
  if (status) yield* forgetNetwork(deviceId, network, ownSsid);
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
  const { deviceId } = request;
  const error = yield* delegate(
    actions.registerAndConnectToWifi(request),
    actions.registerAndConnectToWifiSuccess,
    actions.registerAndConnectToWifiFailed,
  );
  if (error) return { error, description: getAnalyticsMessage(error) } satisfies Failure;
  const { status } = yield* race({
    status: waitForCloudStatus(deviceId),
    isLost: keepLink(deviceId),
    timeout: delay(CLOUD_LIMIT_MS),
  });
  if (status === CLOUD_STATUS.CONNECTION_ACCEPTED) return undefined;
  const failure = getCloudError(status, status === undefined);
  return { error: failure, description: failure.message, cloud_status: status } satisfies Failure;
}

/** The appliance is in the cloud, at once or late. */
export function* succeed(deviceId: string): SagaGenerator<void> {
  yield* forgetOldNetwork(deviceId);
  if (yield* mustJoinWifi(deviceId)) yield* put(deviceActionCreators.activateWarranty({ deviceId }));
  yield* logWifiEvent('device.wifi.connect_success', deviceId);
  yield* put(withMeta(actions.connectToCloudSuccess(true), { deviceId }));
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
  yield* succeed(deviceId);
}
