import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

/** Whether each line is shown; one that isn't named is. */
export type SensorVisibility = Partial<Record<GraphKey, boolean>>;

/** Names the last temperature of a line, at its end. */
export interface TemperaturePill {
  key: GraphKey;
  /** Of its left edge. */
  x: number;
  /** Of its middle. */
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

/** Spreads the pills so that they don't lie on each other, the highest first. Where they don't fit, the top ones do. */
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

/** The lines that have a pill. Four tips with one each would hide the graph, unless nothing else is shown. */
export function getPillKeys(
  drawn: readonly GraphKey[],
  visibleSensors: SensorVisibility | undefined,
  internalSensorKey: GraphKey | undefined,
): readonly GraphKey[] {
  const isShown = (key: GraphKey) => visibleSensors?.[key] !== false;
  if (!drawn.some((key) => tips.includes(key))) return [GraphKey.INTERNAL, GraphKey.AMBIENT];
  if (!isShown(GraphKey.AMBIENT) && !isShown(GraphKey.TARGET)) return tips;
  return internalSensorKey ? [GraphKey.AMBIENT, internalSensorKey] : [GraphKey.AMBIENT];
}
