import { fork, join, put, race, type SagaGenerator, select } from 'typed-redux-saga';
import { workerLog } from '@/base/log';
import { DAY_MS } from '@/base/time/days';
import { backgroundDelay } from '@/state/access/backgroundDelay';
import { processActionCreators as actions } from '@/state/process/actions';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { getHighestAlertTemperature, getNextPeak, hasReachedTemperature } from '@/state/process/foodPeak';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { CookProcess, SessionGraph } from '@/state/process/types';
import { fetchCookMeasurements } from './sessionData';

/** Returns how long a cook had lasted at its end, or at the last report, in seconds. */
function getLength({
  total_elapsed_time: reportedSec = 0,
  cookingSessions: [cook] = [],
}: CookProcess): number {
  return cook ? (cook.total_elapsed_time ?? 0) - (cook.state_elapsed_time ?? 0) : reportedSec;
}

/**
 * Returns how hot a cook's food got according to the cloud's measurements, in °F. Undefined if they have a gap in which
 * the food may have got hot enough.
 */
export function getMeasuredPeak(
  { total_elapsed_time: times = [], internal_temp: temperatures = [], ambient_temp: air = [] }: SessionGraph,
  process: CookProcess,
): number | undefined {
  const { cooking_state_notifications = [], target_temp = 0, cookingSessions = [] } = process;
  let cook: CookProcess = { cooking_state_notifications, target_temp, cookingSessions, createdAt: 0 };
  const read = (seconds: number, reading: CookProcess) => {
    const report = { ...reading, total_elapsed_time: seconds, timestamp: seconds * 1000 };
    cook = { ...cook, ...report, ...getNextPeak(cook, report) };
  };
  for (const [index, food] of temperatures.entries())
    read(Number(times[index]), { internal_temp: Number(food), ambient_temp: Number(air[index]) });
  // The cloud's measurements may stop before the end of the cook. Add a reading without a temperature for the missing
  // time.
  read(Math.max(getLength(process), cook.total_elapsed_time ?? 0), { internal_temp: Number.NaN });
  return cook.peak;
}

/**
 * Whether food has reached its final temperature after `since`, according to the phone or the cloud. Undefined if
 * neither knows.
 */
function* hasGotHot(
  sessionId: string,
  process: CookProcess,
  since: number,
): SagaGenerator<boolean | undefined> {
  const last = getHighestAlertTemperature(process);
  // Ovens and hubs react before they report the temperature that was the reason. So a slightly lower reading is enough,
  // unless the hub hasn't sent its alert.
  const isAlertPending = !!process.probe_address && !hasRemovalAlertFired({ ...process, peak: undefined });
  const isHot = (peak = 0) => (isAlertPending ? peak >= last : hasReachedTemperature(last, peak));
  if (isHot(process.peak)) return true;
  const graph = yield* fetchCookMeasurements({
    sessionId,
    startTime: new Date(since).toISOString(),
    // Ask for one more day, because the phone's clock may be wrong.
    endTime: new Date(Date.now() + DAY_MS).toISOString(),
    binnedTime: '10s',
  });
  const peak = getMeasuredPeak(graph, process);
  return peak === undefined ? undefined : isHot(peak);
}

/** Whether food has reached its final temperature at any time during a cook. Undefined if nobody knows. */
export const hasReachedFinalTemp = (
  sessionId: string,
  process: CookProcess,
): SagaGenerator<boolean | undefined> =>
  // Start a day earlier, because the phone's clock may be wrong. That does no harm, as the session has only this cook.
  hasGotHot(sessionId, process, (process.createdAt ?? Date.now()) - DAY_MS);

/**
 * Whether the food of a recipe or an oven was done after the last report. Users may switch the appliance off after the
 * meal. Undefined if nobody knows.
 */
export const wasDoneAfterLastReport = (
  sessionId: string,
  process: CookProcess,
): SagaGenerator<boolean | undefined> =>
  // Start at the last report. Earlier measurements may be from another cook of the recipe.
  hasGotHot(sessionId, process, process.timestamp ?? Date.now());

const ANSWER_LIMIT_MS = 10_000;

/**
 * Waits for the cloud's answer for a limited time. Returns undefined if there is none by then. The request itself
 * continues, so that a late answer can still update the cook's page.
 */
export function* awaitCloudAnswer(
  question: SagaGenerator<boolean | undefined>,
): SagaGenerator<boolean | undefined> {
  const request = yield* fork(function* () {
    try {
      return yield* question;
    } catch (error) {
      workerLog.info('Nobody knows how hot the food got:', error);
      return undefined;
    }
  });
  const { result } = yield* race({ result: join(request), isLate: backgroundDelay(ANSWER_LIMIT_MS) });
  return result;
}

/**
 * Whether the alert that a hub sent while the phone slept was right, according to the cloud's measurements. The result
 * is stored, because the probe may be somewhere else later. Returns false if the phone has received all readings
 * itself.
 */
export function* wasMissedAlertCorrect(sessionId: string): SagaGenerator<boolean> {
  const process = yield* select(uniqueProcessSelector, { processId: sessionId });
  if (!process?.needsGraph) return false;
  const wasHot = yield* awaitCloudAnswer(hasReachedFinalTemp(sessionId, process));
  if (wasHot === undefined) return false;
  const peakUpdate = wasHot ? { peak: getHighestAlertTemperature(process) } : {};
  yield* put(actions.updateUniqueProcess({ sessionId, process: { ...peakUpdate, needsGraph: false } }));
  return wasHot;
}
