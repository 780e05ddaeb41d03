import { getValidReading } from '@/base/catalogue/probeReadings';
import type { SessionGraph, SessionGraphEntry } from '@/state/process/types';

/** In °F. Undefined if the sensor reported nothing. */
export type Reading = number | undefined;

/** The temperatures at one moment of a cook. */
export interface Sample {
  /** Seconds since the cook began. */
  time: number;
  ambient?: Reading;
  internal?: Reading;
  ic?: Reading;
  tip1?: Reading;
  tip2?: Reading;
  tip3?: Reading;
  tip4?: Reading;
}

type SensorName = Exclude<keyof Sample, 'time'>;

const NOTHING: readonly never[] = [];

/** Converts a value from the cloud, which sends numbers or numeric strings. Undefined if the value wasn't reported. */
export function toNumber(value: unknown): number | undefined {
  if (value === null || value === undefined || value === '') return undefined;
  const number = Number(value);
  return Number.isFinite(number) ? number : undefined;
}

/** Drops the impossible values of a broken sensor. On a graph they would leave no room for real temperatures. */
export const toReading = (value: unknown): Reading => getValidReading(toNumber(value));

/** Returns an empty series, not one full of gaps, for a sensor that never reported. */
const withoutSilence = (readings: readonly Reading[]): readonly Reading[] =>
  readings.some((reading) => reading !== undefined) ? readings : NOTHING;

/** Converts one list of the cloud's data to readings. */
export const readSeries = (list: readonly unknown[] | null | undefined): readonly Reading[] =>
  list ? withoutSilence(list.map(toReading)) : NOTHING;

const columns = {
  ambient: 'ambient_temp',
  internal: 'internal_temp',
  ic: 'ic_temp',
  tip1: 'tip1_temp',
  tip2: 'tip2_temp',
  tip3: 'tip3_temp',
  tip4: 'tip4_temp',
} satisfies Record<SensorName, keyof SessionGraph>;
const sensors = Object.entries(columns) as [SensorName, (typeof columns)[SensorName]][];

/**
 * Margin at both ends of the requested period, in ms. It covers the delay of reports, and phones whose clock is wrong.
 * The app only asks the user to correct a clock that is wrong by five minutes or more.
 */
export const CLOCK_MARGIN_MS = 6 * 60_000;

/**
 * Returns the period for which to request a cook's measurements. The cook began before this phone learned of it. Too
 * long a period does no harm, since the cloud only returns this cook's measurements.
 */
export function getGraphPeriod(createdAt: string | undefined, elapsedSec: number, now: number) {
  const reportedAt = Date.parse(createdAt ?? '');
  const start = Math.min(reportedAt, now - elapsedSec * 1000) - CLOCK_MARGIN_MS;
  return {
    startTime: Number.isNaN(start) ? undefined : new Date(start).toISOString(),
    endTime: new Date(now + CLOCK_MARGIN_MS).toISOString(),
  };
}

/** Whether the cloud's data of a cook has arrived and is enough for a graph. */
export const isDrawable = (record: SessionGraph | undefined): record is SessionGraph =>
  !!record?.total_elapsed_time?.length && !!record.internal_temp?.length && !!record.ambient_temp?.length;

export function readSamples(record: SessionGraphEntry): Sample[] {
  return (record.total_elapsed_time ?? []).flatMap((elapsed, index) => {
    const time = toNumber(elapsed);
    if (time === undefined) return [];
    const sample: Sample = { time };
    for (const [sensor, column] of sensors) {
      const reading = toReading(record[column]?.[index]);
      if (reading !== undefined) sample[sensor] = reading;
    }
    return [sample];
  });
}

const FINE_SEC = 4 * 3600;

/**
 * Minimum time between samples, in seconds. On the graph of a cook of this length, samples that are closer together
 * wouldn't be visible.
 */
export const getSampleIntervalSec = (elapsedSec: number): number => (elapsedSec > FINE_SEC ? 30 : 5);

/**
 * Merges the app's samples into the cloud's. The cloud is some seconds behind, and has no data from when the appliance
 * had no Wi-Fi.
 */
export function mergeSamples(recorded: readonly Sample[], appSamples: readonly Sample[] = []): Sample[] {
  const sampleSec = getSampleIntervalSec(recorded.at(-1)?.time ?? 0);
  const all: Sample[] = [];
  let next = 0;
  for (const sample of recorded) {
    for (let own = appSamples[next]; own && own.time < sample.time; next += 1, own = appSamples[next]) {
      const last = all.at(-1)?.time ?? Number.NEGATIVE_INFINITY;
      if (own.time - last > sampleSec && sample.time - own.time > sampleSec) all.push(own);
    }
    all.push(sample);
  }
  const end = all.at(-1)?.time ?? -1;
  return [...all, ...appSamples.slice(next).filter(({ time }) => time > end)];
}

/** One sensor's readings, in the order of the samples. */
const getSeries = (samples: readonly Sample[], sensor: SensorName): readonly Reading[] =>
  withoutSilence(samples.map((sample) => sample[sensor]));

export const getCookSeries = (samples: readonly Sample[]) => ({
  ambientTemperatures: getSeries(samples, 'ambient'),
  internalTemperatures: getSeries(samples, 'internal'),
  tip1Temperatures: getSeries(samples, 'tip1'),
  tip2Temperatures: getSeries(samples, 'tip2'),
  tip3Temperatures: getSeries(samples, 'tip3'),
  tip4Temperatures: getSeries(samples, 'tip4'),
  times: samples.map(({ time }) => time),
});
export type CookSeries = ReturnType<typeof getCookSeries>;

/** Adds a sample to the series. Unlike `getCookSeries`, it doesn't read the thousands of earlier samples again. */
export function addToSeries(series: CookSeries, sample: Sample): CookSeries {
  const add = (readings: readonly Reading[], reading: Reading): readonly Reading[] => {
    if (readings.length > 0) return [...readings, reading];
    // The sensor's first reading may come late. Fill the time before it with gaps.
    return reading === undefined ? readings : [...series.times.map(() => undefined), reading];
  };
  return {
    ambientTemperatures: add(series.ambientTemperatures, sample.ambient),
    internalTemperatures: add(series.internalTemperatures, sample.internal),
    tip1Temperatures: add(series.tip1Temperatures, sample.tip1),
    tip2Temperatures: add(series.tip2Temperatures, sample.tip2),
    tip3Temperatures: add(series.tip3Temperatures, sample.tip3),
    tip4Temperatures: add(series.tip4Temperatures, sample.tip4),
    times: [...series.times, sample.time],
  };
}

/**
 * Returns the highest reading. Uses a loop, because a ten-hour cook has too many samples for the arguments of
 * `Math.max`.
 */
export function getPeak(readings: readonly Reading[]): Reading {
  let peak: Reading;
  for (const reading of readings) {
    if (reading !== undefined && (peak === undefined || reading > peak)) peak = reading;
  }
  return peak;
}
