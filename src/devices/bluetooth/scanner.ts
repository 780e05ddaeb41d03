import { delay, type SagaGenerator, select } from 'typed-redux-saga';
import { bluetooth } from '@/platform/bluetooth';
import { deviceBtStateSelector } from '@/state/bluetooth/selectors';
import { askCentral } from './operations';

/**
 * The phone's one scan, for everybody who looks for something. Android lets an app begin five within half a minute and is
 * deaf to the next ones without a word, so a scan goes on instead of beginning again.
 */
const STARTS = 4;
const STARTS_WITHIN_MS = 30_000;
/** Phones end scans after a while without telling. */
export const RENEWED_AFTER_MS = 60_000;
/** Android's mode that hears the most. */
const LOW_LATENCY = 2;
const PROBE_NAME = 'TV12';

export interface Search {
  /** Only for probes, which keep appliances out of the way. */
  isForProbes: boolean;
}

const searches = new Set<Search>();
let current: { isForProbes: boolean; begunAt: number } | undefined;
let starts: number[] = [];

/** Nothing is scanned any more, or the phone said so. */
export function forgetScan(): void {
  current = undefined;
}

/** Before the first search of an app. */
export function startScanner(): void {
  searches.clear();
  forgetScan();
  starts = [];
}

/** A clock set back must not forbid a start for long. */
function* waitForTurn(): SagaGenerator<void> {
  while (true) {
    starts = starts.filter((at) => Math.abs(Date.now() - at) < STARTS_WITHIN_MS);
    if (starts.length < STARTS) return;
    yield* delay(1000);
  }
}

/** What the phone should hear for, unless it does. */
function getMissing(): Search | undefined {
  const isForProbes = [...searches].every((search) => search.isForProbes);
  const isFresh = current && Math.abs(Date.now() - current.begunAt) < RENEWED_AFTER_MS;
  return isFresh && current?.isForProbes === isForProbes ? undefined : { isForProbes };
}

/**
 * Sees to it that the phone hears what is looked for now. Until Bluetooth is on, the search waits for it: phones take a while to
 * switch it on, and refuse scans meanwhile.
 */
export function* keepScanning(): SagaGenerator<void> {
  if (!getMissing() || (yield* select(deviceBtStateSelector)) !== 'on') return;
  yield* waitForTurn();
  // Another search may have begun the scan meanwhile.
  const missing = getMissing();
  if (!missing) return;
  current = { ...missing, begunAt: Date.now() };
  starts.push(current.begunAt);
  try {
    yield* askCentral(() =>
      bluetooth.scan({
        services: [],
        seconds: 0,
        allowDuplicates: true,
        scanMode: LOW_LATENCY,
        ...(missing.isForProbes && { exactName: PROBE_NAME }),
      }),
    );
  } catch (error) {
    forgetScan();
    throw error;
  }
}

/** Answers how to end the search. */
export function beginSearch(search: Search): () => void {
  searches.add(search);
  return () => void searches.delete(search);
}

/** Unless somebody still looks for something. */
export function* endScan(): SagaGenerator<void> {
  if (searches.size > 0) return;
  forgetScan();
  yield* askCentral(bluetooth.stopScan);
}
