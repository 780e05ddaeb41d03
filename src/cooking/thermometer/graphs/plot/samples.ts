import type { Bounds, GraphPoint, GraphRange } from '@/cooking/thermometer/graphs/records';

/** Width of the time axis if the samples cover no time. */
const SHORTEST_SPAN_SEC = 60;

/**
 * Returns the times for a graph's axis. Times never decrease: one that is too early is replaced by the latest time
 * before it.
 */
export function normalizeTimeArray(times: readonly number[]): readonly number[] {
  if (times.every((time, index) => time >= (times[index - 1] ?? 0))) return times;
  let latest = 0;
  return times.map((time) => {
    if (time > latest) latest = time;
    return latest;
  });
}

/** In °F. Missing where a sensor reported nothing. */
export type Readings = readonly (number | null | undefined)[];

interface Samples {
  times: readonly number[];
  /** One value for each time. */
  values: Readings;
}

/** Converts one sensor's samples to points. */
export function generateGraphData({ times, values }: Samples): GraphPoint[] {
  const axis = normalizeTimeArray(times);
  return values.map((value, index) => ({ time: axis[index], value: value ?? undefined }));
}

/**
 * Returns the lowest and the highest value of all series. Uses a loop, because ten hours have too many samples for the
 * arguments of `Math.min`.
 */
export function getValueBounds(series: readonly (readonly GraphPoint[])[]): Bounds | undefined {
  let min = Number.POSITIVE_INFINITY;
  let max = Number.NEGATIVE_INFINITY;
  for (const points of series) {
    for (const { value } of points) {
      if (value === undefined) continue;
      if (value < min) min = value;
      if (value > max) max = value;
    }
  }
  return min <= max ? { min, max } : undefined;
}

/** Returns the range that is drawn. It extends beyond `range` if the last sample is later. */
export function getGraphPathRange(points: readonly GraphPoint[], { x, y }: GraphRange): GraphRange {
  const max = Math.max(x.max, points.at(-1)?.time ?? x.max);
  return { x: { min: x.min, max: max > x.min ? max : x.min + SHORTEST_SPAN_SEC }, y };
}

export function getPointsInRange(points: readonly GraphPoint[], { x }: GraphRange): readonly GraphPoint[] {
  const isInRange = ({ time }: GraphPoint) => time !== undefined && time >= x.min && time <= x.max;
  return points.every(isInRange) ? points : points.filter(isInRange);
}

/** Distance of a time from the left edge of the plot. */
export const getXInRange = (drawingWidth: number, time: number, { min, max }: Bounds): number =>
  (drawingWidth * (time - min)) / (max - min);
