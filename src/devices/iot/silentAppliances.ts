import { delay, fork, put, select, take, takeEvery } from 'typed-redux-saga';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { MAX_REPORT_INTERVAL_MS, OFFLINE_AFTER_MS } from '@/base/catalogue/reportIntervals';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { deviceActionCreators } from '@/state/device/actions';
import { isCloudReachable } from '@/state/device/reachability';
import { uniqueDevicesSelector } from '@/state/device/selectors';
import { networkActionCreators } from '@/state/network/actions';
import { netInfoSelector } from '@/state/network/selectors';
import { processActionCreators } from '@/state/process/actions';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { wifiActionCreators } from '@/state/wifi/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { isConnecting } from './connection';
import { getConnectionState } from './connectionEvents';
import { keepClientAlive } from './ping';

/**
 * Time without reports after which an appliance counts as silent while the phone is offline. Changing from one network
 * to another takes a moment.
 */
const OFFLINE_QUIET_MS = 8000;
const CHECK_INTERVAL_MS = 3000;
/** Time before a silent appliance is queried again. It has responded by then, even if two queries were necessary. */
const RESPONSE_MS = 8000;

const hasNoNetwork = (state: RootState) => netInfoSelector(state).type === 'none';
const isOffline = (state: RootState) => netInfoSelector(state).isInternetReachable === false;

/**
 * Whether reports of a cook are expected. Cookers report only changes, and a recipe may wait for the user for days:
 * such cooks count only while the phone is offline, because it then can't receive anything.
 */
const isAwaited = (state: RootState, { deviceId, timestamp }: CookProcess) =>
  !!deviceId && (!!timestamp || isOffline(state));

/**
 * Returns all appliances that seem to be online although the phone has no network. None of them can be connected
 * through the cloud, not even an idle one.
 */
function findIdle(state: RootState): { deviceId: string; createdAt?: undefined }[] {
  if (!hasNoNetwork(state)) return [];
  const clientStatus = clientStatusSelector(state);
  return Object.entries(uniqueDevicesSelector(state)).flatMap(([deviceId, device]) =>
    isCloudReachable(device, clientStatus) ? { deviceId } : [],
  );
}

const findAwaited = (state: RootState) => [
  ...Object.values(uniqueProcessesSelector(state)).filter((process) => isAwaited(state, process)),
  ...findIdle(state),
];
const hasAwaited = (state: RootState) => findAwaited(state).length > 0;
/** Actions after which reports may be expected. The last three are for cooks that were already stored on the phone. */
const beginnings = [
  processActionCreators.startProcessSuccess,
  processActionCreators.updateUniqueProcess,
  wifiActionCreators.connectClient,
  wifiActionCreators.setWifiState,
  networkActionCreators.setNetInfo,
];

/** When each appliance last reported through the cloud. Reports over Bluetooth don't count. */
type ReportTimes = Map<string, number>;

/**
 * Returns the appliances that should have reported through the cloud by now. `since` is when the phone began to receive
 * reports.
 */
function findSilent(state: RootState, reportTimes: ReportTimes, since: number): string[] {
  const now = Date.now();
  const devices = uniqueDevicesSelector(state);
  const clientStatus = clientStatusSelector(state);
  const silent = findAwaited(state).flatMap(({ deviceId = '', createdAt = 0 }) => {
    const device = devices[deviceId];
    if (!device || !isCloudReachable(device, clientStatus)) return [];
    const limit =
      device.category_id === SMART_THERMOMETER_CATEGORY ? OFFLINE_AFTER_MS : MAX_REPORT_INTERVAL_MS;
    // Ignore times in the future, which were stored before the phone's clock was set back. Keep times that are only
    // slightly in the future: phones also correct their clocks themselves.
    const signs = [reportTimes.get(deviceId) ?? 0, createdAt, since].filter(
      (time) => time <= now + CHECK_INTERVAL_MS,
    );
    return now - Math.max(...signs) >= (isOffline(state) ? OFFLINE_QUIET_MS : limit) ? deviceId : [];
  });
  return [...new Set(silent)];
}

function* replaceDeadConnection() {
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  // Don't connect without a network. The app connects again when the network returns.
  if (yield* select(hasNoNetwork)) return;
  // Don't interrupt a running attempt to connect. Failed commands also start attempts, and if each one cancelled the
  // last, none might ever finish.
  if (!isConnecting()) yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
}

const isDoubtful = (state: RootState) =>
  isOffline(state) && !hasNoNetwork(state) && clientStatusSelector(state) === ClientStatus.CONNECTED;

/**
 * Detects a Wi-Fi that has lost the internet. Otherwise idle appliances would be shown as connected until the socket
 * closes. The phone checks only one address and may be wrong, so the app checks the connection itself. It does so only
 * once for each loss, so that the phone can sleep.
 */
export function* detectLostInternet() {
  while (true) {
    while (!(yield* select(isDoubtful))) yield* take(networkActionCreators.setNetInfo);
    // Wait a moment, because the phone may just be changing from one network to another.
    yield* delay(OFFLINE_QUIET_MS);
    if (!(yield* select(isDoubtful))) continue;
    if (!(yield* keepClientAlive({ retryNumber: 2 })) && (yield* select(isDoubtful)))
      yield* replaceDeadConnection();
    while (yield* select(isOffline)) yield* take(networkActionCreators.setNetInfo);
  }
}

/**
 * Detects appliances that have stopped reporting. Otherwise a cook's last reading would look current, and the phone
 * would leave alerts to the cloud. A connection can be dead for a minute before its socket closes.
 */
export function* detectSilentAppliances() {
  const reportTimes: ReportTimes = new Map();
  yield* fork(function* () {
    while (true) {
      const { payload } = yield* take(wifiActionCreators.notify);
      reportTimes.set(payload.deviceId, Date.now());
    }
  });
  let droppedAt = 0;
  yield* takeEvery(wifiActionCreators.handleIoTDisconnect, () => {
    droppedAt = Date.now();
  });
  let since = Date.now();
  const queryTimes = new Map<string, number>();
  const checkAppliances = withErrorLogging('detectSilentAppliances error:', function* () {
    const now = Date.now();
    const getMsSinceQuery = (deviceId: string) => {
      const ms = now - (queryTimes.get(deviceId) ?? Number.NEGATIVE_INFINITY);
      // If the phone's clock was set back since, the appliance counts as not queried yet.
      return ms < 0 ? Number.POSITIVE_INFINITY : ms;
    };
    const silent = findSilent(yield* select(), reportTimes, since).filter(
      (id) => getMsSinceQuery(id) >= RESPONSE_MS,
    );
    if (silent.length === 0) return;
    // The next connection may take half a minute. Until then, show that the last readings may be old.
    if (getConnectionState() !== 'Connected' && !(yield* select(isOffline)))
      yield* put(wifiActionCreators.setWifiState({ isInDoubt: true }));

    // Whether the connection has dropped again after a silent appliance was queried. Such a connection may return a
    // ping now and then, but hardly any readings, so it is replaced without a ping.
    const isInVain = silent.some(
      (id) => getMsSinceQuery(id) < OFFLINE_AFTER_MS && droppedAt > (queryTimes.get(id) ?? 0),
    );
    if (!isInVain && (yield* keepClientAlive({ retryNumber: 2 }))) {
      for (const deviceId of silent) {
        queryTimes.set(deviceId, Date.now());
        yield* put(deviceActionCreators.checkWifiConnection({ deviceId }));
      }
    } else if (findSilent(yield* select(), reportTimes, since).length > 0) yield* replaceDeadConnection();
  });
  for (let lookedAt = since; ; lookedAt = Date.now()) {
    if (!(yield* select(hasAwaited))) {
      // Wait without a timer while no reports are expected, so that the phone can sleep.
      while (!(yield* select(hasAwaited))) yield* take(beginnings);
      lookedAt = Date.now();
      since = lookedAt;
    }
    yield* delay(CHECK_INTERVAL_MS);
    // Reset the time limit after the phone has slept, because it has missed all reports, and after its clock was set
    // back. The app checks the connection after a sleep anyway.
    const passedMs = Date.now() - lookedAt;
    if (passedMs < 0 || passedMs > 2 * CHECK_INTERVAL_MS) since = Date.now();
    yield* checkAppliances();
  }
}
