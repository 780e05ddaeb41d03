import { delay, fork, put, select, take, takeEvery } from 'typed-redux-saga';
import { SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { AWAY_MS, SILENT_MS } from '@/base/catalogue/reportPace';
import { guarded } from '@/state/access/guarded';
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
import { keepClientAlive } from './ping';

/** Without a network nothing more will come. Changing from one to another takes a moment, though. */
const OFFLINE_QUIET_MS = 8000;
const LOOK_MS = 3000;
/** An appliance that is asked twice how it is has answered by then. */
const ANSWER_MS = 8000;

const hasNoNetwork = (state: RootState) => netInfoSelector(state).type === 'none';
const isOffline = (state: RootState) => netInfoSelector(state).isInternetReachable === false;

/**
 * Whose appliance should speak. A cooker does when it has something to say, and a recipe may wait for days for somebody to go on.
 * Without a network nobody would hear them.
 */
const isAwaited = (state: RootState, { deviceId, timestamp }: CookProcess) =>
  !!deviceId && (!!timestamp || isOffline(state));

/** Without any network no appliance is there, not even one that has nothing to say. */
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
/** After these somebody may be awaited: of a new cook, or one that the phone has kept, of which each start of the link tells. */
const beginnings = [
  processActionCreators.startProcessSuccess,
  processActionCreators.updateUniqueProcess,
  wifiActionCreators.connectClient,
  wifiActionCreators.setWifiState,
  networkActionCreators.setNetInfo,
];

/** When each appliance was last heard through the cloud. Its cook may also be followed over Bluetooth. */
type Heard = Map<string, number>;

/** The appliances that should have been heard through the cloud by now, when they could be heard `since` then. */
function findSilent(state: RootState, heard: Heard, since: number): string[] {
  const now = Date.now();
  const devices = uniqueDevicesSelector(state);
  const clientStatus = clientStatusSelector(state);
  const silent = findAwaited(state).flatMap(({ deviceId = '', createdAt = 0 }) => {
    const device = devices[deviceId];
    if (!device || !isCloudReachable(device, clientStatus)) return [];
    const limit = device.category_id === SMART_THERMOMETER_CATEGORY ? AWAY_MS : SILENT_MS;
    // What is long still to come was noted before somebody set the phone's clock back; by a little, phones do so by themselves.
    const signs = [heard.get(deviceId) ?? 0, createdAt, since].filter((time) => time <= now + LOOK_MS);
    return now - Math.max(...signs) >= (isOffline(state) ? OFFLINE_QUIET_MS : limit) ? deviceId : [];
  });
  return [...new Set(silent)];
}

function* giveUpLine() {
  yield* put(wifiActionCreators.setWifiState({ clientStatus: ClientStatus.DISCONNECTED }));
  // A phone that is back on a network begins anew.
  if (yield* select(hasNoNetwork)) return;
  // Each command that fails begins a new attempt, so that none may ever come to its end and say so.
  if (!isConnecting()) yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true }));
}

const isDoubtful = (state: RootState) =>
  isOffline(state) && !hasNoNetwork(state) && clientStatusSelector(state) === ClientStatus.CONNECTED;

/**
 * In a Wi-Fi that has lost its internet, appliances that have nothing to say would read "Connected" until the socket closes.
 * The phone may be wrong, as it judges by one address: the line itself is asked, and only once, so that the phone can sleep.
 */
export function* watchInternet() {
  while (true) {
    while (!(yield* select(isDoubtful))) yield* take(networkActionCreators.setNetInfo);
    // Changing from one network to another takes a moment.
    yield* delay(OFFLINE_QUIET_MS);
    if (!(yield* select(isDoubtful))) continue;
    if (!(yield* keepClientAlive({ retryNumber: 2 })) && (yield* select(isDoubtful))) yield* giveUpLine();
    while (yield* select(isOffline)) yield* take(networkActionCreators.setNetInfo);
  }
}

/**
 * A person who looks at a cook must not take the last reading for a new one, and a phone that trusts the cloud tells of no
 * alert itself. A line can be dead for a minute before its socket closes.
 */
export function* watchSilence() {
  const heard: Heard = new Map();
  yield* fork(function* () {
    while (true) {
      const { payload } = yield* take(wifiActionCreators.notify);
      heard.set(payload.deviceId, Date.now());
    }
  });
  let droppedAt = 0;
  yield* takeEvery(wifiActionCreators.handleIoTDisconnect, () => {
    droppedAt = Date.now();
  });
  let since = Date.now();
  /** When silent appliances were last asked how they are. */
  const asked = new Map<string, number>();
  const judge = guarded('watchSilence error:', function* () {
    const now = Date.now();
    const sinceAsked = (deviceId: string) => {
      const ms = now - (asked.get(deviceId) ?? Number.NEGATIVE_INFINITY);
      // Somebody has set the clock back.
      return ms < 0 ? Number.POSITIVE_INFINITY : ms;
    };
    const silent = findSilent(yield* select(), heard, since).filter((id) => sinceAsked(id) >= ANSWER_MS);
    if (silent.length === 0) return;

    // A connection that breaks again and again carries a ping now and then, and hardly ever a reading.
    const isInVain = silent.some((id) => sinceAsked(id) < AWAY_MS && droppedAt > (asked.get(id) ?? 0));
    if (!isInVain && (yield* keepClientAlive({ retryNumber: 2 }))) {
      for (const deviceId of silent) {
        asked.set(deviceId, Date.now());
        yield* put(deviceActionCreators.checkWifiConnection({ deviceId }));
      }
    } else if (findSilent(yield* select(), heard, since).length > 0) yield* giveUpLine();
  });
  for (let lookedAt = since; ; lookedAt = Date.now()) {
    if (!(yield* select(hasAwaited))) {
      // The phone may sleep.
      while (!(yield* select(hasAwaited))) yield* take(beginnings);
      lookedAt = Date.now();
      since = lookedAt;
    }
    yield* delay(LOOK_MS);
    // A phone that wakes from a sleep has missed everything, and verifies the link anyway. A clock that was set back says
    // nothing.
    const passedMs = Date.now() - lookedAt;
    if (passedMs < 0 || passedMs > 2 * LOOK_MS) since = Date.now();
    yield* judge();
  }
}
