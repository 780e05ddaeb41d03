import type { Readings } from '@/cooking/thermometer/graphs/plot/samples';
import type { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

export type SensorKey = Exclude<GraphKey, 'time' | 'target' | 'ic'>;

export type CurrentReadings = Readonly<Partial<Record<SensorKey, number | undefined>>>;

/** Data of a cook that a live graph shows. */
export interface LiveGraphData {
  /** Seconds since the cook began. */
  times: readonly number[];
  readings: Readonly<Record<SensorKey, Readings>>;
  /** End of the time axis, in seconds. */
  endTime: number;
}

interface Scale {
  keys: readonly SensorKey[];
  /** Seconds and degrees that half a pixel covers. */
  seconds: number;
  degrees: number;
}

/** Number of samples that are compared to tell whether two records belong to the same cook. */
const COMPARED_SAMPLES = 8;

/**
 * Whether both graphs look the same. After some hours, a new sample moves the lines by a hundredth of a pixel. That
 * isn't worth redrawing thousands of samples.
 */
export function looksTheSame(
  rendered: LiveGraphData,
  next: LiveGraphData,
  { keys, seconds, degrees }: Scale,
): boolean {
  if (Math.abs(next.endTime - rendered.endTime) >= seconds) return false;
  const count = rendered.times.length;
  if (count === 0 || next.times.length < count) return false;
  // Compare some samples. Another probe's cook has other readings, and a filled gap shifts all later samples.
  for (let position = 0; position < COMPARED_SAMPLES; position += 1) {
    const index = Math.round((position / (COMPARED_SAMPLES - 1)) * (count - 1));
    if (rendered.times[index] !== next.times[index]) return false;
    if (keys.some((key) => rendered.readings[key][index] !== next.readings[key][index])) return false;
  }
  return keys.every((key) => {
    const last = rendered.readings[key][count - 1];
    return next.readings[key]
      .slice(count)
      .every((reading) =>
        typeof reading === 'number' && typeof last === 'number'
          ? Math.abs(reading - last) < degrees
          : typeof reading === typeof last,
      );
  });
}
