/*
 * Runs Bluetooth scans for screens, and searches for one particular appliance. `scan` and
 * `scanForDevice` both run `scanForever`, which collects discovered peripherals and repeats
 * `listen` to move them into the visible list. The phone's own scan is shared through the scanner
 * module, so each cycle registers a search and removes it at the end. The stop action ends cycles
 * by waking the sagas that wait for it, while the `stopScan` saga only updates the flags in the
 * state.
 */
import {
  cancel,
  cancelled,
  delay,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  take,
} from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { bluetooth } from '@/platform/bluetooth';
import { openSettings } from '@/platform/permissions';
import { isOwnOutcome, takeOutcome, withMeta } from '@/state/access/outcome';
import { bluetoothActionCreators as actions } from '@/state/bluetooth/actions';
import { btStateSelector } from '@/state/bluetooth/selectors';
import { devicesByModelNumberSelector } from '@/state/device/selectors';
import { runBluetoothOperation } from './operations';
import { watchBlePeripherals } from './requestQueue';
import { shouldSkipScan } from './scanGate';
import { beginSearch, endScan, ensureScanning, SCAN_RESTART_MS } from './scanner';

/**
 * A scan for appliances updates its list about every 7 s: a window of 5 s and a pause of 2 s. The
 * phone's scan isn't stopped during the pause.
 */
const WINDOW_MS = 5000;
const FIRST_PAUSE_MS = 500;
const PAUSE_MS = 2000;
const STOP_STEP_MS = 200;
const SEARCH_SEC = 3;
const PROBE_SCAN_EVERY_MS = 50;

type ScanRequest = ReturnType<typeof actions.scan>['payload'];

/**
 * Number of running scans that screens have started to find appliances. A search for one particular appliance must not
 * end them.
 */
const running = { forAppliances: 0 };

const isEmpty = (record: object) => Object.keys(record).length === 0;

function* isAnythingListed() {
  const { peripherals, scannedPeripherals } = yield* select(btStateSelector);
  return !isEmpty(peripherals) || !isEmpty(scannedPeripherals);
}

/** Scans for a while, then updates the lists of discovered peripherals. */
function* listen({ scanProbe }: ScanRequest) {
  // This is called before each window, because it also renews a scan that has become older than
  // `SCAN_RESTART_MS`.
  yield* ensureScanning();
  // Screens that show probes scan all the time, and have no list of peripherals. They scan for longer between two
  // updates, to save power.
  const isCalm = scanProbe && !(yield* isAnythingListed());
  // A calm scan ends its window at the first peripheral, so that readings appear at once.
  // Otherwise `found` gets a pattern that matches nothing, and the window lasts 5 s unless
  // `continueScan` ends it.
  yield* race({
    ended: take(actions.continueScan),
    found: take(isCalm ? actions.addPeripheral : () => false),
    window: delay(isCalm ? SCAN_RESTART_MS : WINDOW_MS),
  });
  // The names change here: what was collected during the window becomes the new `peripherals`. If
  // nothing was collected but the list is filled, the list is emptied once, and later empty
  // windows change nothing.
  const { peripherals: listed, scannedPeripherals: peripherals } = yield* select(btStateSelector);
  // Update the lists only if something has changed: each update renders the views again, and scans for probes run all
  // the time.
  const hasChanged = !isEmpty(peripherals) || !isEmpty(listed);
  if (hasChanged) yield* put(actions.setBtState({ peripherals, scannedPeripherals: {} }));
  if (!scanProbe) yield* delay(PAUSE_MS);
}

/**
 * Repeats `listen` until it is cancelled or an error occurs. It doesn't return while all goes
 * well, so callers have to fork it or race it.
 */
export function* scanForever(request: ScanRequest): SagaGenerator<void> {
  const { scanEvery, scanDevice, scanProbe } = request;
  // Register the search before `listen` runs. The scanner takes an empty set of searches as one
  // for probes only, and would then filter out other appliances.
  const endSearch = beginSearch({ isForProbes: !!scanProbe });
  const watcher = yield* fork(watchBlePeripherals, scanEvery);
  try {
    // Flags that the request leaves undefined keep their value, so a scan for probes doesn't reset
    // `isScanDevice`.
    yield* put(
      actions.setBtState({
        ...(scanDevice !== undefined && { isScanDevice: scanDevice }),
        ...(scanProbe !== undefined && { isScanProbe: scanProbe }),
      }),
    );
    if (!scanProbe) yield* delay(FIRST_PAUSE_MS);
    while (true) yield* listen(request);
  } catch (error) {
    workerLog.error('Bluetooth scan error:', error);
    // This also wakes `scan` or `scanForDevice`, which would otherwise wait for a cycle that has
    // failed.
    yield* put(actions.stopScan());
  } finally {
    // This must come before `cleanUp`, because `endScan` does nothing while a search is
    // registered.
    endSearch();
    if (yield* cancelled()) yield* cleanUp();
    // After an error nobody may have cancelled the watcher. Redux-saga would keep this saga open
    // as long as its forked task runs.
    yield* cancel(watcher);
  }
}

/**
 * Runs after a cancellation, and the canceller doesn't wait for it. The phone's scan ends 400 ms
 * later at the earliest, so a search that begins in the meantime keeps it running.
 */
function* cleanUp() {
  yield* delay(STOP_STEP_MS);
  yield* put(actions.setBtState({ peripherals: {}, scannedPeripherals: {} }));
  yield* delay(STOP_STEP_MS);
  try {
    yield* endScan();
  } catch (error) {
    workerLog.warn('Bluetooth stopScan error:', error);
  }
}

/** Runs a screen's scan until the screen stops it. */
export function* scan({ payload }: ReturnType<typeof actions.scan>): SagaGenerator<void> {
  const forAppliances = payload.scanDevice ? 1 : 0;
  running.forAppliances += forAppliances;
  try {
    const cycle = yield* fork(scanForever, payload);
    yield* take(actions.stopScan);
    yield* cancel(cycle);
  } finally {
    // In `finally`, so that the count is also right if this saga itself is cancelled.
    running.forAppliances -= forAppliances;
  }
}

/**
 * Sets the flags to what the payload wants to keep, or both to false without a payload. It does
 * nothing if neither flag is set.
 */
export function* stopScan({ payload = {} }: ReturnType<typeof actions.stopScan>): SagaGenerator<void> {
  const isScanning = yield* select(({ Bluetooth }) => Bluetooth.isScanProbe || Bluetooth.isScanDevice);
  if (!isScanning) return;
  const { scanDevice = false, scanProbe = false } = payload;
  yield* put(actions.setBtState({ isScanDevice: scanDevice, isScanProbe: scanProbe }));
}

/** Dispatches an action each time the phone discovers this appliance. */
export function* findDeviceFromPeripherals(deviceId: string): SagaGenerator<void> {
  while (true) {
    const { payload: peripheral } = yield* take(actions.addPeripheral);
    if (peripheral.advertisingData?.device_id !== deviceId) continue;
    // The appliance's ID goes into the metadata, by which `scanForDevice` tells its own result
    // from that of another search.
    yield* put(withMeta(actions.scanForDeviceSuccess({ peripheral }), { deviceId }));
  }
}

const notFound = {
  message: 'Failed to find device',
  translationKey: 'errors:bluetooth.failedToFindDevice',
};

export function* scanForDevice({
  payload: { deviceId, seconds = SEARCH_SEC },
}: ReturnType<typeof actions.scanForDevice>): SagaGenerator<void> {
  const appliance = { deviceId };
  // This failure remains if the race throws, or ends by neither a stop nor the time limit.
  let failure = Errors.RequestFailed(notFound);
  try {
    // The first to finish cancels the others, and a cancelled cycle cleans up after itself. By
    // default the limit is 3000 ms. The cycle first pauses for 500 ms, so a phone that isn't
    // scanning yet has at most 2.5 s to find the appliance.
    const { found, isLate, stopped } = yield* race({
      cycle: scanForever({ scanDevice: true }),
      finding: findDeviceFromPeripherals(deviceId),
      found: take(
        (action: { type: string }) =>
          actions.scanForDeviceSuccess.match(action) && isOwnOutcome(action, appliance),
      ),
      isLate: delay(seconds * 1000),
      stopped: take(actions.stopScan),
    });
    // The cycle has set this flag to true. It stays true only if a screen's scan for appliances is
    // still running.
    yield* put(actions.setBtState({ isScanDevice: running.forAppliances > 0 }));
    // `findDeviceFromPeripherals` has already dispatched the success.
    if (found) return;
    if (stopped) failure = Errors.RequestCanceled(notFound);
    else if (isLate) failure = Errors.RequestTimedOut(notFound);
  } catch (error) {
    workerLog.error('scanForDevice error:', error);
  }
  yield* put(withMeta(actions.scanForDeviceFailed(failure.promiseError), appliance));
}

export function* scanForDeviceAndConnect({
  payload,
}: ReturnType<typeof actions.scanForDeviceAndConnect>): SagaGenerator<void> {
  const appliance = { deviceId: payload.deviceId };
  try {
    yield* put(actions.scanForDevice(payload));
    const search = yield* takeOutcome(actions.scanForDeviceSuccess, actions.scanForDeviceFailed, appliance);
    if (!search.succeeded) {
      yield* put(withMeta(actions.scanForDeviceAndConnectFailed(search.payload), appliance));
      return;
    }
    // The search's result supplies the peripheral, because connecting needs more than the
    // appliance's ID.
    yield* put(actions.connect({ peripheral: search.payload.peripheral }));
    const connection = yield* takeOutcome(actions.connectSuccess, actions.connectFailed, appliance);
    yield* put(
      withMeta(
        connection.succeeded
          ? actions.scanForDeviceAndConnectSuccess(connection.payload)
          : actions.scanForDeviceAndConnectFailed(connection.payload),
        appliance,
      ),
    );
  } catch (error) {
    workerLog.error('scanForDeviceAndConnect error:', error);
    const failure = Errors.ConnectionFailed().promiseError;
    yield* put(withMeta(actions.scanForDeviceAndConnectFailed(failure), appliance));
  }
}

/** Scans for the registered probes of the user's hubs. Their advertisements contain their readings. */
export function* scanProbes(): SagaGenerator<void> {
  if (yield* shouldSkipScan()) return;
  const hubs = yield* select(devicesByModelNumberSelector, { modelNumberList: thermometerTypes });
  // Hubs without a list count as having no probes. One registered probe on any hub is enough to
  // scan.
  if (!hubs.some(({ registered_list = [] }) => registered_list.length > 0)) return;
  yield* put(actions.scan({ scanEvery: PROBE_SCAN_EVERY_MS, scanProbe: true }));
}

/** Asks the user to switch Bluetooth on. If that fails, opens the phone's settings. */
export function* turnOnBt(): SagaGenerator<void> {
  try {
    yield* runBluetoothOperation(bluetooth.enable);
    yield* put(actions.turnOnBtSuccess());
  } catch (error) {
    workerLog.warn('Bluetooth is not switched on:', error);
    yield* put(actions.turnOnBtFailed(getPromiseError(error)));
    // Nothing waits for this promise, so the surrounding `try` wouldn't catch its rejection.
    openSettings().catch((failure) => workerLog.error('openSettings error:', failure));
  }
}
