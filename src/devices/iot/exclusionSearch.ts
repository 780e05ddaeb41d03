import { delay, put, race, select, take } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { logEvent } from '@/platform/analytics';
import { deviceActionCreators } from '@/state/device/actions';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import {
  AUTH_ERROR_THRESHOLD,
  type ExclusionState,
  initialExclusionState,
  nextExclusionState,
  SOCKET_CLOSED_ERROR_CODE,
  SUBSCRIPTION_SUCCESS_WINDOW,
} from '@/state/wifi/exclusion';
import { exclusionStateSelector } from '@/state/wifi/selectors';
import { type ConnectionDrop, getConnectionState } from './connectionEvents';
import { openPingTopic } from './ping';

/** Drops that follow more closely are one. */
const SAME_DROP_MS = 1000;

function* leaveOut(deviceIds: string[]) {
  for (const deviceId of deviceIds) {
    yield* put(wifiActionCreators.unsubscribeDevice(deviceId));
    yield* put(deviceActionCreators.updateDevice({ deviceId, device: { is_wifi_connected: 0 } }));
  }
}

function* startSearch(now: number) {
  const allDeviceIds = Object.keys(yield* select(uniqueDevicesSelector));
  const excludedDeviceIds = allDeviceIds.slice(0, 1);
  if (excludedDeviceIds.length === 0) {
    workerLog.info('No devices to exclude');
    return;
  }
  const search = { isActive: true, lastErrorTimestamp: now, allDeviceIds, excludedDeviceIds };
  yield* put(wifiActionCreators.setExclusionState({ ...initialExclusionState, ...search }));
  yield* put(wifiActionCreators.setWifiState({ pubSubAutoReconnectCount: 0 }));
  yield* leaveOut(excludedDeviceIds);
  const error = `systematic_exclusion_started: ${allDeviceIds.length} devices`;
  logEvent('client.wifi.subscribe_failed', { error, error_code: SOCKET_CLOSED_ERROR_CODE });
}

/** Goes on when the appliances that were left out were not to blame, or not they alone. */
function* continueSearch(search: ExclusionState) {
  const next = nextExclusionState(search);
  yield* put(wifiActionCreators.updateExclusionState(next));
  yield* leaveOut(next.excludedDeviceIds);
  if (next.isActive) return;
  workerLog.info('Systematic exclusion completed - no problematic device combination found');
  // The last ones still count as not connected.
  yield* put(wifiActionCreators.checkAllDevicesStatus());
}

/**
 * The cloud closes the whole connection when it dislikes one subscription, and doesn't say which. When that happens
 * again and again, appliances are left out by turns until the connection holds.
 */
export function* handleIoTDisconnectionError({ errorCode }: Pick<ConnectionDrop, 'errorCode'>) {
  if (errorCode !== SOCKET_CLOSED_ERROR_CODE) return;
  try {
    const search = yield* select(exclusionStateSelector);
    const now = Date.now();
    if (isRecent(search.lastErrorTimestamp, SAME_DROP_MS, now)) return;
    if (search.isActive) {
      yield* continueSearch({ ...search, lastErrorTimestamp: now });
      return;
    }
    // The connection was sound meanwhile: this drop says nothing about those before it.
    const isFirst = now - search.lastErrorTimestamp > SUBSCRIPTION_SUCCESS_WINDOW;
    const errorCount = isFirst ? 1 : search.errorCount + 1;
    yield* put(wifiActionCreators.updateExclusionState({ errorCount, lastErrorTimestamp: now }));
    if (errorCount >= AUTH_ERROR_THRESHOLD) yield* startSearch(now);
  } catch (error) {
    workerLog.error('handleIoTDisconnectionError error:', error);
  }
}

/** Where no connection comes about at all, the network is at fault, and no appliance was before. */
export function* forgetDrops() {
  const { isActive, errorCount } = yield* select(exclusionStateSelector);
  if (!isActive && errorCount > 0) yield* put(wifiActionCreators.updateExclusionState({ errorCount: 0 }));
}

const isClosedSocket = (action: { type: string }) =>
  wifiActionCreators.handleIoTDisconnect.match(action) &&
  action.payload.errorCode === SOCKET_CLOSED_ERROR_CODE;

/** Settles when the connection has held long enough. */
function* waitForStability() {
  // Without a subscription there would be no connection to judge once everybody is left out.
  const { answers } = yield* openPingTopic();
  try {
    let isStable = false;
    while (!isStable) {
      const { drop } = yield* race({
        drop: take(isClosedSocket),
        quiet: delay(SUBSCRIPTION_SUCCESS_WINDOW),
      });
      // It is quiet without a network, too.
      isStable = !drop && getConnectionState() === 'Connected';
    }
  } finally {
    answers.close();
  }
}

/** Gives a worker for each change of the search, which subscribes again to the appliances that are no longer left out. */
export function createForgiveness() {
  let leftOut: string[] = [];
  return function* forgive() {
    const { excludedDeviceIds } = yield* select(exclusionStateSelector);
    const forgiven = leftOut.filter((deviceId) => !excludedDeviceIds.includes(deviceId));
    leftOut = excludedDeviceIds;
    for (const deviceId of forgiven) yield* put(wifiActionCreators.subscribeDevice(deviceId));
  };
}

/** Ends a search when the connection holds without those who are left out now. Begins anew with each of its steps. */
export function* monitorSuccessfulSubscription() {
  try {
    const { isActive, excludedDeviceIds } = yield* select(exclusionStateSelector);
    if (!isActive || excludedDeviceIds.length === 0) return;
    yield* waitForStability();
    workerLog.warn('Appliances that break the cloud connection:', excludedDeviceIds);
    logEvent('client.wifi.problematic_device_found', { deviceIds: excludedDeviceIds });
    yield* put(wifiActionCreators.updateExclusionState({ isActive: false }));
  } catch (error) {
    workerLog.error('monitorSuccessfulSubscription error:', error);
  }
}
