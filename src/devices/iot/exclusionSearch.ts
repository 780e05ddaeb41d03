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

/** Drops of the connection within this time count as one. */
const SAME_DROP_MS = 1000;

function* excludeAppliances(deviceIds: string[]) {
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
  yield* excludeAppliances(excludedDeviceIds);
  const error = `systematic_exclusion_started: ${allDeviceIds.length} devices`;
  logEvent('client.wifi.subscribe_failed', { error, error_code: SOCKET_CLOSED_ERROR_CODE });
}

/**
 * Continues the search: the connection has dropped again without the excluded appliances, so others are excluded
 * instead.
 */
function* continueSearch(search: ExclusionState) {
  const next = nextExclusionState(search);
  yield* put(wifiActionCreators.updateExclusionState(next));
  yield* excludeAppliances(next.excludedDeviceIds);
  if (next.isActive) return;
  workerLog.info('Systematic exclusion completed - no problematic device combination found');
  // Check all appliances, because the ones that were excluded last still count as offline.
  yield* put(wifiActionCreators.checkAllDevicesStatus());
}

/**
 * Searches for appliances that break the connection. The cloud closes the whole connection if it rejects one
 * subscription, and doesn't report which. If this keeps happening, appliances are excluded in turn until the connection
 * holds.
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
    // If the connection has held since the last drop, start counting again.
    const isFirst = now - search.lastErrorTimestamp > SUBSCRIPTION_SUCCESS_WINDOW;
    const errorCount = isFirst ? 1 : search.errorCount + 1;
    yield* put(wifiActionCreators.updateExclusionState({ errorCount, lastErrorTimestamp: now }));
    if (errorCount >= AUTH_ERROR_THRESHOLD) yield* startSearch(now);
  } catch (error) {
    workerLog.error('handleIoTDisconnectionError error:', error);
  }
}

/**
 * Resets the number of drops. Called if no connection can be opened at all: the cause is then the network, and not an
 * appliance.
 */
export function* resetDropCount() {
  const { isActive, errorCount } = yield* select(exclusionStateSelector);
  if (!isActive && errorCount > 0) yield* put(wifiActionCreators.updateExclusionState({ errorCount: 0 }));
}

const isClosedSocket = (action: { type: string }) =>
  wifiActionCreators.handleIoTDisconnect.match(action) &&
  action.payload.errorCode === SOCKET_CLOSED_ERROR_CODE;

/** Waits until the connection has held long enough to end the search. */
function* waitForStability() {
  // Subscribe to a topic of the app itself. Otherwise there would be no connection once all appliances are excluded.
  const { answers } = yield* openPingTopic();
  try {
    let isStable = false;
    while (!isStable) {
      const { drop } = yield* race({
        drop: take(isClosedSocket),
        quiet: delay(SUBSCRIPTION_SUCCESS_WINDOW),
      });
      // Also check the state, because without a network there are no drops either.
      isStable = !drop && getConnectionState() === 'Connected';
    }
  } finally {
    answers.close();
  }
}

/**
 * Returns a worker that runs after each change of the search. It subscribes again to the appliances that are no longer
 * excluded.
 */
export function createResubscriber() {
  let previouslyExcluded: string[] = [];
  return function* resubscribe() {
    const { excludedDeviceIds } = yield* select(exclusionStateSelector);
    const readmitted = previouslyExcluded.filter((deviceId) => !excludedDeviceIds.includes(deviceId));
    previouslyExcluded = excludedDeviceIds;
    for (const deviceId of readmitted) yield* put(wifiActionCreators.subscribeDevice(deviceId));
  };
}

/** Ends the search if the connection holds without the excluded appliances. Restarted with each step of the search. */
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
