import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/** Whether each line is shown, keyed by line. Lines that aren't listed are shown. */
export type SensorVisibility = Partial<Record<GraphKey, boolean>>;

/** Label with the current temperature, at the end of a line. */
export interface TemperaturePill {
  key: GraphKey;
  /** Left edge. */
  x: number;
  /** Vertical centre. */
  y: number;
  temperature: string;
  color: string;
}

interface Placement {
  pills: readonly TemperaturePill[];
  minY: number;
  maxY: number;
  minDistance: number;
}

/**
 * Moves the pills apart so that they don't overlap, and returns them from top to bottom. If there isn't enough room,
 * the top ones overlap.
 */
export function positionPillsVertically({ pills, minY, maxY, minDistance }: Placement): TemperaturePill[] {
  const sorted = [...pills].sort((a, b) => a.y - b.y);
  const ys: number[] = [];
  for (const { y } of sorted)
    ys.push(Math.max(y, minY, (ys.at(-1) ?? Number.NEGATIVE_INFINITY) + minDistance));

  let lowest = maxY;
  for (let index = ys.length - 1; index >= 0; index -= 1) {
    ys[index] = Math.min(ys[index] as number, lowest);
    lowest = (ys[index] as number) - minDistance;
  }
  return sorted.map((pill, index) => ({ ...pill, y: Math.max(ys[index] as number, minY) }));
}

const tips: readonly GraphKey[] = [GraphKey.TIP1, GraphKey.TIP2, GraphKey.TIP3, GraphKey.TIP4];

/**
 * Returns the lines that have a label. Labels for all four tips would hide the graph, so they only appear if nothing
 * else is shown.
 */
export function getPillKeys(
  renderedKeys: readonly GraphKey[],
  visibleSensors: SensorVisibility | undefined,
  internalSensorKey: GraphKey | undefined,
): readonly GraphKey[] {
  const isShown = (key: GraphKey) => visibleSensors?.[key] !== false;
  if (!renderedKeys.some((key) => tips.includes(key))) return [GraphKey.INTERNAL, GraphKey.AMBIENT];
  if (!isShown(GraphKey.AMBIENT) && !isShown(GraphKey.TARGET)) return tips;
  return internalSensorKey ? [GraphKey.AMBIENT, internalSensorKey] : [GraphKey.AMBIENT];
}
