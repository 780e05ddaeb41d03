import { getReading } from '@/base/catalogue/probeReadings';
import type { SessionGraph, SessionGraphEntry } from '@/state/process/types';

/** In °F; absent where the sensor reported nothing. */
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

/** The cloud sends numbers or their texts, and nothing for what wasn't reported. */
export function toNumber(value: unknown): number | undefined {
  if (value === null || value === undefined || value === '') return undefined;
  const number = Number(value);
  return Number.isFinite(number) ? number : undefined;
}

/** A broken sensor's number would leave no room for the temperatures. */
export const toReading = (value: unknown): Reading => getReading(toNumber(value));

/** A sensor that never reported has no series, rather than one full of gaps. */
const withoutSilence = (readings: readonly Reading[]): readonly Reading[] =>
  readings.some((reading) => reading !== undefined) ? readings : NOTHING;

/** One list of the cloud's record, as readings. */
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

/** A phone's clock may be wrong by five minutes before the app asks for it to be set, and reports take their time. */
export const CLOCK_MARGIN_MS = 6 * 60_000;

/**
 * The time of a cook for which to ask for the measurements. It began before this phone heard of it. Asking for too much costs
 * nothing, as the cloud gives those of this cook alone.
 */
export function getGraphTime(createdAt: string | undefined, elapsedSec: number, now: number) {
  const heardAt = Date.parse(createdAt ?? '');
  const start = Math.min(heardAt, now - elapsedSec * 1000) - CLOCK_MARGIN_MS;
  return {
    startTime: Number.isNaN(start) ? undefined : new Date(start).toISOString(),
    endTime: new Date(now + CLOCK_MARGIN_MS).toISOString(),
  };
}

/** Whether the cloud's record of a cook has come and can be drawn. */
export const isDrawable = (record: SessionGraph | undefined): record is SessionGraph =>
  !!record?.total_elapsed_time?.length && !!record.internal_temp?.length && !!record.ambient_temp?.length;

/** The cloud's record, moment by moment. */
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

/** A sample that comes sooner adds nothing that the graph of a cook of this length could show. */
export const getSampleSec = (elapsedSec: number): number => (elapsedSec > FINE_SEC ? 30 : 5);

/**
 * The cloud lags some seconds behind the appliance, and has nothing of the time in which that had no Wi-Fi: what the app has
 * heard then stays on the graph.
 */
export function continueSamples(recorded: readonly Sample[], heard: readonly Sample[] = []): Sample[] {
  const sampleSec = getSampleSec(recorded.at(-1)?.time ?? 0);
  const all: Sample[] = [];
  let next = 0;
  for (const sample of recorded) {
    for (let own = heard[next]; own && own.time < sample.time; next += 1, own = heard[next]) {
      const last = all.at(-1)?.time ?? Number.NEGATIVE_INFINITY;
      if (own.time - last > sampleSec && sample.time - own.time > sampleSec) all.push(own);
    }
    all.push(sample);
  }
  const end = all.at(-1)?.time ?? -1;
  return [...all, ...heard.slice(next).filter(({ time }) => time > end)];
}

/** One sensor's readings, each at the place of its sample. */
const getSeries = (samples: readonly Sample[], sensor: SensorName): readonly Reading[] =>
  withoutSilence(samples.map((sample) => sample[sensor]));

/** A cook's samples as a graph takes them. */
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

/** The same as `getCookSeries` of all samples, without reading the thousands that a long cook has already. */
export function addToSeries(series: CookSeries, sample: Sample): CookSeries {
  const add = (readings: readonly Reading[], reading: Reading): readonly Reading[] => {
    if (readings.length > 0) return [...readings, reading];
    // Its first reading may come late.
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

/** Ten hours have too many samples to be a function's arguments. */
export function getPeak(readings: readonly Reading[]): Reading {
  let peak: Reading;
  for (const reading of readings) {
    if (reading !== undefined && (peak === undefined || reading > peak)) peak = reading;
  }
  return peak;
}
