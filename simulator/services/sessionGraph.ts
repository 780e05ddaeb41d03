import type { TemperatureRecording, TemperatureSample } from '../appliances/temperatureRecording.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import { hasSession, historyOf } from './userActivity.ts';

const MAX_POINTS = 500;
const RETENTION_MS = 180 * 86_400_000;
const START_TEMP = 68;
const OVEN_TEMP = 325;
/** Seconds in which the food comes about two thirds of the way to the oven's temperature. */
const INERTIA_SEC = 9000;

/** Temperature of the food after some seconds. Places near its surface heat up at a higher `speed`. */
const heated = (seconds: number, speed = 1) =>
  Math.round((OVEN_TEMP - (OVEN_TEMP - START_TEMP) * Math.exp((-seconds * speed) / INERTIA_SEC)) * 10) / 10;

/** The measurements between two times, with one sample for each interval. */
function showRecording({ probe, samples }: TemperatureRecording, start: number, end: number, bin: number) {
  const shown = samples
    .filter((sample, index) => binOf(sample, bin) !== binOf(samples[index - 1], bin))
    .filter(({ at }) => at >= start && at <= end);
  const series = Object.keys(shown[0]?.values ?? {}).map((name) => [
    name,
    shown.map(({ values }) => values[name]),
  ]);
  const time = shown.map(({ at }) => new Date(at).toISOString());
  return { probe_address: probe.address, time, ...Object.fromEntries(series) };
}

const binOf = (sample: TemperatureSample | undefined, bin: number) =>
  sample?.values.total_elapsed_time === undefined ? -1 : Math.floor(sample.values.total_elapsed_time / bin);

/**
 * The temperatures of a cook. Cooks of the sample data have no measurements, and get the curve of a roast in a hot
 * oven.
 */
export const sessionGraph = [
  route({
    method: 'GET',
    path: '/session-graph',
    auth: 'bearer',
    query: {
      session_id: 'text',
      start_time: 'text?',
      end_time: 'text?',
      measures: 'list?',
      dimensions: 'list?',
      duration: 'text?',
      binned_time: 'text?',
    },
    handle({ query }, cloud) {
      const end = query.end_time ? Date.parse(query.end_time) : cloud.now();
      const start = query.start_time ? Date.parse(query.start_time) : end - 3_600_000;
      const [, count = '5', unit = 's'] = /^(\d+)([smh])$/.exec(query.binned_time ?? '5s') ?? [];
      const bin = Number(count) * { s: 1, m: 60, h: 3600 }[unit as 's' | 'm' | 'h'];
      if (!(end >= start) || !(bin > 0)) throw new HttpError(400, 'BadRequest', 'The time range is invalid');
      const recording = cloud.kitchen
        .all()
        .map(({ recordings }) => recordings.get(query.session_id))
        .find(Boolean);
      if (recording) return showRecording(recording, query.start_time ? start : 0, end, bin);
      const entry = historyOf(cloud)
        .all()
        .find(({ data }) => hasSession(data, query.session_id));
      const begin = entry ? Date.parse(entry.created_at) : start;
      // Return nothing for old cooks, because the cloud deletes their measurements.
      if (cloud.now() - begin > RETENTION_MS) return {};
      const lastAt = Math.min(end, cloud.now());
      const points = Math.min(Math.floor((lastAt - begin) / 1000 / bin) + 1, MAX_POINTS);
      const elapsed = Array.from({ length: points }, (_, index) => index * bin);
      return {
        probe_address: 'c0:ff:ee:00:01:01',
        time: elapsed.map((seconds) => new Date(begin + seconds * 1000).toISOString()),
        total_elapsed_time: elapsed,
        internal_temp: elapsed.map((seconds) => heated(seconds)),
        ambient_temp: elapsed.map(() => OVEN_TEMP),
        ic_temp: elapsed.map((seconds) => heated(seconds, 1.1)),
        tip1_temp: elapsed.map((seconds) => heated(seconds)),
        tip2_temp: elapsed.map((seconds) => heated(seconds, 1.05)),
        tip3_temp: elapsed.map((seconds) => heated(seconds, 1.2)),
        tip4_temp: elapsed.map((seconds) => heated(seconds, 1.4)),
      };
    },
  }),
];
