import { getValueBounds } from '@/cooking/thermometer/graphs/plot/samples';
import type { Bounds, GraphPoint } from '@/cooking/thermometer/graphs/records';

const EMPTY_AXIS: Bounds = { min: 60, max: 100 };

/** The temperatures from the bottom to the top of the graph, with a little room beyond what is drawn. */
export function getTemperatureAxis(
  series: readonly (readonly GraphPoint[])[],
  target: number | undefined,
): Bounds {
  const bounds = getValueBounds([...series, [{ value: target }]]);
  if (!bounds) return EMPTY_AXIS;
  const { min, max } = bounds;
  const room = Math.min(10, Math.max(1, Math.round(0.1 * (max - min))));
  return { min: Math.round(min - room), max: Math.round(max + room) };
}
