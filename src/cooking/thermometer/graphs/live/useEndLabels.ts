/*
 * Works out what stands at the right end of a live graph's lines. The plot's paths give the height
 * of each line's end, and those ends then feed the labels, which take their text from the readings
 * and are moved apart together with the target's label. The ends themselves stay where the lines
 * stop, so a label's height can differ from that of its line. Without a plot, both lists are
 * empty.
 */
import { useMemo } from 'react';
import { FtoC } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { getYAtX } from '@/cooking/thermometer/graphs/plot/graphPath';
import { createLinearScale } from '@/cooking/thermometer/graphs/plot/scale';
import type { Plot } from '@/cooking/thermometer/graphs/plot/usePlot';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { CurrentReadings, LiveGraphData, SensorKey } from './liveGraphData';
import { getPillKeys, positionPillsVertically, type SensorVisibility, type TemperaturePill } from './pills';
import { formatReading } from './sampleTexts';

export const PILL_HEIGHT = 24;
/**
 * At normal text size, four labels with three gaps need 4 × 24 + 3 × 4 = 108.
 */
const PILL_GAP = 4;
const BESIDE_END = 8;
/** Largest number of labels: one for each tip sensor. If the target has a label, there are fewer. */
const MAX_LABELS = 4;

/** Returns the smallest height between the graph's paddings at which the labels don't overlap. */
export const getLabelsHeight = (growth: number) =>
  MAX_LABELS * PILL_HEIGHT * growth + (MAX_LABELS - 1) * PILL_GAP;

interface Options {
  plot: Plot | undefined;
  /** In °F. Undefined if the target's line is hidden. */
  target: number | undefined;
  tempUnit: TempUnit | undefined;
  internalSensorKey: GraphKey | undefined;
  visibleSensors: SensorVisibility | undefined;
  readings: LiveGraphData['readings'];
  current: CurrentReadings | undefined;
}

/** Returns the ends of the lines, and the labels there: the temperatures of some lines, and the target. */
export function useEndLabels(options: Options) {
  const { plot, target, tempUnit, internalSensorKey, visibleSensors, readings, current } = options;
  const { colors } = useTheme();
  const growth = useTextScale();

  // Kept apart from the labels, so that a new reading or unit doesn't search the paths again. A
  // line without a path or without a height at `endX` has no end, and so no label.
  const ends = useMemo(() => {
    if (!plot) return [];
    return plot.lines.flatMap(({ key, color, path }) => {
      const y = path && getYAtX(path, plot.endX);
      return y === undefined ? [] : { key, y, color: colors[color] };
    });
  }, [plot, colors]);

  const labels = useMemo(() => {
    if (!plot) return [];
    const { endX, height, verticalPadding, pathRange, lines } = plot;
    const renderedKeys = lines.map(({ key }) => key);
    const keys = getPillKeys(renderedKeys, visibleSensors, internalSensorKey);
    const pills = ends.flatMap(({ key, y, color }): TemperaturePill[] => {
      // The current reading wins over the last recorded sample, which only fills in when there is
      // none. If neither is a number, the line gets no label.
      const reading = current?.[key as SensorKey] ?? readings[key as SensorKey]?.at(-1);
      if (typeof reading !== 'number' || !keys.includes(key)) return [];
      const temperature = formatReading(reading, tempUnit);
      const pillColor = key === internalSensorKey ? colors.textAccent : color;
      return [{ key, x: endX + BESIDE_END, y, temperature, color: pillColor }];
    });
    if (target) {
      // The output range is reversed because y grows downwards: the lowest temperature lies at the
      // bottom padding. The scale takes the target in °F, and only the text is converted.
      const { min, max } = pathRange.y;
      pills.push({
        key: GraphKey.TARGET,
        x: endX + BESIDE_END,
        y: createLinearScale([min, max], [height - verticalPadding, verticalPadding])(target),
        temperature: `${tempUnit === TEMP_UNIT.CELSIUS ? FtoC(target) : target}°`,
        color: colors.textDestructionPrimary,
      });
    }
    // Positions are vertical centres, so the limits lie half a pill inside the paddings. At normal
    // text size that is 12, and centres are at least 28 apart where there is room.
    const pillHeight = PILL_HEIGHT * growth;
    return positionPillsVertically({
      pills,
      minY: verticalPadding + pillHeight / 2,
      maxY: height - verticalPadding - pillHeight / 2,
      minDistance: pillHeight + PILL_GAP,
    });
  }, [plot, ends, readings, current, target, tempUnit, internalSensorKey, visibleSensors, growth, colors]);
  return { ends, labels };
}
