import { put, type SagaGenerator, take, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { shouldUpdateMTU } from '@/devices/bluetooth/connect';
import { startNotifications } from '@/devices/bluetooth/notifications';
import { getPeripheralId, getRecord } from '@/devices/bluetooth/requestTarget';
import { restoreLink } from '@/devices/bluetooth/restoreLink';
import { startInterval } from '@/devices/iot/channels';
import { waitForCommandResponse } from '@/devices/protocol/commandOutcome';
import { getRequestId } from '@/devices/protocol/requestId';
import { takeOutcome, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { getAnalyticsMessage, logWifiEvent, mustJoinWifi } from './steps';

const NETWORKS_PERIOD_MS = 5000;
const NETWORK_INFO_PERIOD_MS = 4000;

/** The peripherals that tell of their Wi-Fi. Each does so until its link ends, however that comes back. */
const telling = new Set<string>();

export function* followLostLinks() {
  telling.clear();
  yield* takeEvery(
    actions.handleDisconnectPeripheral,
    ({ payload }) => void telling.delete(payload.peripheral),
  );
}

function* restoreOwnLink(deviceId: string): SagaGenerator<void> {
  yield* restoreLink({ deviceId, isOnboarding: yield* mustJoinWifi(deviceId) });
}

export function* hasWifiReports(deviceId: string): SagaGenerator<boolean> {
  return telling.has(yield* getPeripheralId(deviceId));
}

/** A link that was lost begins anew: the appliance tells nothing until it is asked to again. */
export function* restoreWifiSetup(deviceId: string): SagaGenerator<void> {
  yield* restoreOwnLink(deviceId);
  if (!(yield* hasWifiReports(deviceId))) yield* prepare(deviceId);
}

function* prepare(deviceId: string): SagaGenerator<void> {
  const updates = ['generation', 'network_info', 'saved_network', 'scanned_network'];
  if (yield* mustJoinWifi(deviceId)) updates.push('signature', 'wifi_mode');
  const requestId = getRequestId();
  yield* put(actions.read({ deviceId, updates, requestId }));
  // A read always ends by itself.
  const { error } = yield* waitForCommandResponse(requestId, deviceId);
  if (error) throw error;

  const told = ['cloud_status', 'wifi_mode'];
  if (yield* shouldUpdateMTU(deviceId)) told.push('network_info');
  const outcome = yield* startNotifications((yield* getRecord(deviceId)) ?? { device_id: deviceId }, told);
  if (outcome.error) {
    throw Errors.RequestFailed({
      message: 'Failed to set up notification',
      translationKey: 'errors:bluetooth.failedToSetUpNotification',
    });
  }
  telling.add(yield* getPeripheralId(deviceId));
}

/** Has the appliance tell of its Wi-Fi from now on. */
export function* initializeWifiSetup({
  deviceId,
}: ReturnType<typeof actions.initializeWifiSetup>['payload']): SagaGenerator<void> {
  const own = { deviceId };
  try {
    yield* restoreOwnLink(deviceId);
    yield* prepare(deviceId);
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
  /** In milliseconds, whatever its name says. */
  seconds?: number;
}

/** Reads again and again until it is cancelled. A reading that takes longer lets the next ones out. */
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

/** Keeps the list of networks fresh that the appliance hears. */
export function* wifiNetworkTimer({
  deviceId,
  seconds: periodMs = NETWORKS_PERIOD_MS,
}: Poll): SagaGenerator<void> {
  const tellsNetwork = yield* shouldUpdateMTU(deviceId);
  const updates = tellsNetwork ? ['scanned_network'] : ['scanned_network', 'network_info'];
  yield* poll(deviceId, updates, periodMs);
}

/** The first cookers don't tell which network they are on, and are asked. */
export function* networkInfoTimer({
  deviceId,
  seconds: periodMs = NETWORK_INFO_PERIOD_MS,
}: Poll): SagaGenerator<void> {
  yield* poll(deviceId, ['network_info'], periodMs);
}
