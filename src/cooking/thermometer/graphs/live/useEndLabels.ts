import { useMemo } from 'react';
import { FtoC } from '@/base/temperatureConversion';
import { TEMP_UNIT, type TempUnit } from '@/base/temperatureUnit';
import { getYAtX } from '@/cooking/thermometer/graphs/plot/graphPath';
import { createLinearScale } from '@/cooking/thermometer/graphs/plot/scale';
import type { Plot } from '@/cooking/thermometer/graphs/plot/usePlot';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { useTextGrowth } from '@/ui/design/controls/useTextGrowth';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import type { Cook, SensorKey } from './drawnCook';
import { getPillKeys, positionPillsVertically, type SensorVisibility, type TemperaturePill } from './pills';
import { writeReading } from './sampleTexts';

export const PILL_HEIGHT = 24;
const PILL_GAP = 4;
const BESIDE_END = 8;
/** One for each tip, or fewer with the target's. */
const MAX_LABELS = 4;

/** The height between the paddings in which no label lies on another. */
export const getLabelsHeight = (growth: number) =>
  MAX_LABELS * PILL_HEIGHT * growth + (MAX_LABELS - 1) * PILL_GAP;

interface Options {
  plot: Plot | undefined;
  /** In °F; absent when its line isn't drawn. */
  target: number | undefined;
  tempUnit: TempUnit | undefined;
  internalSensorKey: GraphKey | undefined;
  visibleSensors: SensorVisibility | undefined;
  readings: Cook['readings'];
}

/** Where the lines end, and the temperatures that stand there: of chosen lines, and the target's. */
export function useEndLabels(options: Options) {
  const { plot, target, tempUnit, internalSensorKey, visibleSensors, readings } = options;
  const { colors } = useTheme();
  const growth = useTextGrowth();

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
    const drawn = lines.map(({ key }) => key);
    const keys = getPillKeys(drawn, visibleSensors, internalSensorKey);
    const pills = ends.flatMap(({ key, y, color }): TemperaturePill[] => {
      const reading = readings[key as SensorKey]?.at(-1);
      if (typeof reading !== 'number' || !keys.includes(key)) return [];
      const temperature = writeReading(reading, tempUnit);
      const pillColor = key === internalSensorKey ? colors.textAccent : color;
      return [{ key, x: endX + BESIDE_END, y, temperature, color: pillColor }];
    });
    if (target) {
      const { min, max } = pathRange.y;
      pills.push({
        key: GraphKey.TARGET,
        x: endX + BESIDE_END,
        y: createLinearScale([min, max], [height - verticalPadding, verticalPadding])(target),
        temperature: `${tempUnit === TEMP_UNIT.CELSIUS ? FtoC(target) : target}°`,
        color: colors.textDestructionPrimary,
      });
    }
    const pillHeight = PILL_HEIGHT * growth;
    return positionPillsVertically({
      pills,
      minY: verticalPadding + pillHeight / 2,
      maxY: height - verticalPadding - pillHeight / 2,
      minDistance: pillHeight + PILL_GAP,
    });
  }, [plot, ends, readings, target, tempUnit, internalSensorKey, visibleSensors, growth, colors]);
  return { ends, labels };
}
