import type { Bounds, GraphPoint, GraphRange } from '@/cooking/thermometer/graphs/records';

/** What a graph of no time at all would show. */
const SHORTEST_SPAN_SEC = 60;

/** The times of samples on a graph's axis: none lies before the one ahead of it. */
export function normalizeTimeArray(times: readonly number[]): readonly number[] {
  if (times.every((time, index) => time >= (times[index - 1] ?? 0))) return times;
  let latest = 0;
  return times.map((time) => {
    if (time > latest) latest = time;
    return latest;
  });
}

/** In °F; absent where a sensor reported nothing. */
export type Readings = readonly (number | null | undefined)[];

interface Samples {
  times: readonly number[];
  /** Each at the place of its time. */
  values: Readings;
}

/** One sensor's samples. */
export function generateGraphData({ times, values }: Samples): GraphPoint[] {
  const axis = normalizeTimeArray(times);
  return values.map((value, index) => ({ time: axis[index], value: value ?? undefined }));
}

/** The smallest and the largest value of all series. Ten hours have too many samples to be a function's arguments. */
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

/** What is drawn: the wanted range, and further to the right where the samples are ahead of the cook's clock. */
export function getGraphPathRange(points: readonly GraphPoint[], { x, y }: GraphRange): GraphRange {
  const max = Math.max(x.max, points.at(-1)?.time ?? x.max);
  return { x: { min: x.min, max: max > x.min ? max : x.min + SHORTEST_SPAN_SEC }, y };
}

export function getPointsInRange(points: readonly GraphPoint[], { x }: GraphRange): readonly GraphPoint[] {
  const isInRange = ({ time }: GraphPoint) => time !== undefined && time >= x.min && time <= x.max;
  return points.every(isInRange) ? points : points.filter(isInRange);
}

/** Where a time lies between the left and the right edge of the plot. */
export const getXInRange = (drawingWidth: number, time: number, { min, max }: Bounds): number =>
  (drawingWidth * (time - min)) / (max - min);
