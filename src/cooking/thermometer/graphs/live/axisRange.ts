import { getValueBounds } from '@/cooking/thermometer/graphs/plot/samples';
import type { Bounds, GraphSeries } from '@/cooking/thermometer/graphs/records';

const EMPTY_AXIS: Bounds = { min: 60, max: 100 };
const EMPTY_AXIS_SEC = 300;
/** If the last sample is older than this, the next one is late, and the axis no longer waits for it. */
const SAMPLE_IS_LATE_SEC = 10;

/**
 * Returns the end of the time axis, in seconds. `recorded` is the time of the last sample, and `live` is how long the
 * cook has been running. The axis normally ends at the last sample. If it followed the running cook, the lines would
 * shrink and jump back every few seconds.
 */
export function getTimeAxisEnd(recorded: number | undefined, live: number): number {
  if (recorded === undefined) return live || EMPTY_AXIS_SEC;
  return live - recorded > SAMPLE_IS_LATE_SEC ? live : recorded;
}

/** Range of the temperature axis, with a small margin around the values. */
export function getTemperatureAxis(
  series: readonly Pick<GraphSeries, 'points'>[],
  target: number | undefined,
): Bounds {
  const bounds = getValueBounds([...series.map(({ points }) => points), [{ value: target }]]);
  if (!bounds) return EMPTY_AXIS;
  const { min, max } = bounds;
  const room = Math.min(10, Math.max(1, Math.round(0.1 * (max - min))));
  return { min: Math.round(min - room), max: Math.round(max + room) };
}
