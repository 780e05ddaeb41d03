import { delay, type SagaGenerator, select } from 'typed-redux-saga';
import { bluetooth } from '@/platform/bluetooth';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { runBluetoothOperation } from './operations';

/**
 * The app starts at most this many scans within the time below. Android allows five in 30 seconds, and silently ignores
 * further ones. That is also why all searches share one scan, which keeps running.
 */
const STARTS = 4;
const STARTS_WITHIN_MS = 30_000;
/** Time after which a running scan is started again, because phones end scans after a while without reporting it. */
export const SCAN_RESTART_MS = 60_000;
/** Android's scan mode that finds the most peripherals. */
const LOW_LATENCY = 2;
const PROBE_NAME = 'TV12';

export interface Search {
  /** Whether this search is only for probes. If all searches are, the phone filters out other appliances. */
  isForProbes: boolean;
}

const searches = new Set<Search>();
let current: { isForProbes: boolean; startedAt: number } | undefined;
let starts: number[] = [];

export function markScanStopped(): void {
  current = undefined;
}

/** Resets the scanner. Call this before the app's first search. */
export function resetScanner(): void {
  searches.clear();
  markScanStopped();
  starts = [];
}

/** Waits until Android allows another start. `Math.abs` handles a clock that was set back. */
function* waitUntilStartAllowed(): SagaGenerator<void> {
  while (true) {
    starts = starts.filter((at) => Math.abs(Date.now() - at) < STARTS_WITHIN_MS);
    if (starts.length < STARTS) return;
    yield* delay(1000);
  }
}

/** Returns the scan that the searches need, or undefined if it is already running. */
function getMissing(): Search | undefined {
  const isForProbes = [...searches].every((search) => search.isForProbes);
  const isFresh = current && Math.abs(Date.now() - current.startedAt) < SCAN_RESTART_MS;
  return isFresh && current?.isForProbes === isForProbes ? undefined : { isForProbes };
}

/**
 * Starts the scan that the searches need, unless it is running. Does nothing before Bluetooth is on: phones refuse
 * scans while they are switching it on.
 */
export function* ensureScanning(): SagaGenerator<void> {
  if (!getMissing() || (yield* select(deviceBtStateSelector)) !== 'on') return;
  yield* waitUntilStartAllowed();
  // Check again, because another search may have started the scan meanwhile.
  const missing = getMissing();
  if (!missing) return;
  current = { ...missing, startedAt: Date.now() };
  starts.push(current.startedAt);
  try {
    yield* runBluetoothOperation(() =>
      bluetooth.scan({
        services: [],
        seconds: 0,
        allowDuplicates: true,
        scanMode: LOW_LATENCY,
        ...(missing.isForProbes && { exactName: PROBE_NAME }),
      }),
    );
  } catch (error) {
    markScanStopped();
    throw error;
  }
}

/** Returns a function that ends the search. */
export function beginSearch(search: Search): () => void {
  searches.add(search);
  return () => void searches.delete(search);
}

/** Stops the scan, unless another search still needs it. */
export function* endScan(): SagaGenerator<void> {
  if (searches.size > 0) return;
  markScanStopped();
  yield* runBluetoothOperation(bluetooth.stopScan);
}
