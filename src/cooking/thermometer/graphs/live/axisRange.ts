import { getValueBounds } from '@/cooking/thermometer/graphs/plot/samples';
import type { Bounds, GraphSeries } from '@/cooking/thermometer/graphs/records';

const EMPTY_AXIS: Bounds = { min: 60, max: 100 };
const EMPTY_AXIS_SEC = 300;
/** Longer than from one sample to the next. */
const SAMPLE_IS_LATE_SEC = 10;

/**
 * Where the times end, given the last sample's and the running cook's. The axis waits for the sample that is on its way:
 * the lines would shrink from it and leap back to it every few seconds.
 */
export function getEndTime(recorded: number | undefined, live: number): number {
  if (recorded === undefined) return live || EMPTY_AXIS_SEC;
  return live - recorded > SAMPLE_IS_LATE_SEC ? live : recorded;
}

/** The temperatures from the bottom to the top of the graph, with a little room beyond what is drawn. */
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
