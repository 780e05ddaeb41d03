/*
 * Defines which lines a cook's graph has and computes their points and the range of the
 * temperature axis. getHistorySeries comes first, as getHistoryAxis works on its result. Readings
 * are matched with times by index and stay in °F throughout.
 */
import { generateGraphData, getValueBounds, type Readings } from '@/cooking/thermometer/graphs/plot/samples';
import type { Bounds, GraphPoint, GraphSeries } from '@/cooking/thermometer/graphs/records';
import { GraphKey, SENSOR_COLORS } from '@/cooking/thermometer/state/sensorKeys';
import type { ColorName } from '@/ui/design/tokens/colors';

/**
 * Time is the other axis and the target is a fixed value, so neither has readings.
 */
type HistorySensor = Exclude<GraphKey, 'time' | 'target'>;

interface Line extends Omit<GraphSeries, 'points' | 'key'> {
  key: HistorySensor;
  /** Whether the line is only drawn if the graph shows all sensors of the probe. */
  isMultiSensor?: boolean;
}

/**
 * Only the two main lines have an indicator; the others appear only if all sensors are shown.
 */
const main = { hasSelectionDot: true, hasIndicator: true } as const;
const other = { hasSelectionDot: true, isMultiSensor: true } as const;

/**
 * GraphInfo lists its readings in this order.
 */
const lines: readonly Line[] = [
  { key: GraphKey.INTERNAL, color: SENSOR_COLORS.internal, hasGradient: true, ...main },
  { key: GraphKey.AMBIENT, color: SENSOR_COLORS.ambient, ...main },
  { key: GraphKey.IC, color: 'textAccent', ...other },
  { key: GraphKey.TIP1, color: SENSOR_COLORS.tip1, ...other },
  { key: GraphKey.TIP2, color: SENSOR_COLORS.tip2, ...other },
  { key: GraphKey.TIP3, color: SENSOR_COLORS.tip3, ...other },
  { key: GraphKey.TIP4, color: SENSOR_COLORS.tip4, ...other },
];

interface LegendEntry {
  key: GraphKey;
  color: ColorName;
  type: 'solid' | 'dashed';
}

export const legend: readonly LegendEntry[] = [
  { key: GraphKey.INTERNAL, color: SENSOR_COLORS.internal, type: 'solid' },
  { key: GraphKey.AMBIENT, color: SENSOR_COLORS.ambient, type: 'solid' },
  { key: GraphKey.TARGET, color: SENSOR_COLORS.target, type: 'dashed' },
];

export interface HistorySeries extends GraphSeries {
  key: HistorySensor;
}

interface Cook {
  times: readonly number[];
  readings: Partial<Record<HistorySensor, Readings>>;
  showMultiSensor: boolean;
}

/**
 * A sensor without readings keeps its line, with an empty list of values, so its name is still
 * shown. The isMultiSensor flag is removed, because it only serves the filter.
 */
export const getHistorySeries = ({ times, readings, showMultiSensor }: Cook): HistorySeries[] =>
  lines
    .filter(({ isMultiSensor }) => showMultiSensor || !isMultiSensor)
    .map(({ isMultiSensor: _, ...line }) => ({
      ...line,
      points: generateGraphData({ times, values: readings[line.key] ?? [] }),
    }));

const EMPTY_AXIS: Bounds = { min: 60, max: 100 };

/** Returns the range of the temperature axis, in °F. It includes the target, so that the target's line is visible. */
export function getHistoryAxis(series: readonly HistorySeries[], target: number | undefined): Bounds {
  // Other sensors don't count, so a tip at 400 can't flatten the two main lines.
  const isMain = ({ key }: HistorySeries) => key === GraphKey.INTERNAL || key === GraphKey.AMBIENT;
  const measured = series.filter(isMain).map(({ points }) => points);
  // Checked before the target is added, because a target alone would otherwise set the range.
  if (!getValueBounds(measured)) return EMPTY_AXIS;
  // A target of 0 counts as none.
  const aim: GraphPoint[] = target ? [{ value: target }] : [];
  const { min, max } = getValueBounds([...measured, aim]) ?? EMPTY_AXIS;
  // There is more room above than below: 150 to 200 becomes 140 to 220.
  return { min: Math.round(min - 10), max: Math.round(max + 20) };
}
