import type { Readings } from '@/cooking/thermometer/graphs/plot/samples';
import type { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

export type SensorKey = Exclude<GraphKey, 'time' | 'target' | 'ic'>;

/** What a live graph shows of a cook. */
export interface Cook {
  /** In seconds since it began. */
  times: readonly number[];
  readings: Readonly<Record<SensorKey, Readings>>;
  /** Where the graph ends. */
  endTime: number;
}

interface Scale {
  keys: readonly SensorKey[];
  /** Of half a pixel. */
  seconds: number;
  degrees: number;
}

/** How many samples show that two records are of one cook. */
const PROBES = 8;

/**
 * Whether nobody could tell the graphs of both apart. After some hours a new sample moves the lines by a hundredth of a
 * pixel, and isn't worth a drawing of thousands.
 */
export function looksTheSame(drawn: Cook, next: Cook, { keys, seconds, degrees }: Scale): boolean {
  if (Math.abs(next.endTime - drawn.endTime) >= seconds) return false;
  const count = drawn.times.length;
  if (count === 0 || next.times.length < count) return false;
  // Another probe's cook has other readings, and where a gap was filled all later ones have moved.
  for (let probe = 0; probe < PROBES; probe += 1) {
    const index = Math.round((probe / (PROBES - 1)) * (count - 1));
    if (drawn.times[index] !== next.times[index]) return false;
    if (keys.some((key) => drawn.readings[key][index] !== next.readings[key][index])) return false;
  }
  return keys.every((key) => {
    const last = drawn.readings[key][count - 1];
    return next.readings[key]
      .slice(count)
      .every((reading) =>
        typeof reading === 'number' && typeof last === 'number'
          ? Math.abs(reading - last) < degrees
          : typeof reading === typeof last,
      );
  });
}
