import type { TempUnit } from '@/base/temperatureUnit';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { useTranslation } from '@/i18n/useTranslation';
import { getValueBounds } from './samples';
import type { PlotLine } from './usePlot';

interface Options {
  lines: readonly PlotLine[];
  /** In °F. */
  target: number | undefined;
  tempUnit: TempUnit | undefined;
}

/** What a graph says to those who don't see it: as a whole, and at one of its samples. */
export function useSpokenGraph({ lines, target, tempUnit }: Options) {
  const speak = useSpokenNames();
  const { t } = useTranslation('components');
  const nameOf = (key: PlotLine['key']) =>
    key === GraphKey.IC ? t('temperatureGraph.ic') : t(`graphSelectionRow.${key}`);
  const write = (temp: number) => formatTemperature({ temp, tempUnit, decimalPlaces: 1 });

  const summarize = (): string => {
    const parts = lines.flatMap(({ key, pointsInRange }) => {
      const bounds = getValueBounds([pointsInRange]);
      if (!bounds) return [];
      const latest = pointsInRange.findLast(({ value }) => value !== undefined)?.value ?? bounds.max;
      const { min, max } = bounds;
      return `${nameOf(key)} ${write(latest)}, ${speak('lowest')} ${write(min)}, ${speak('highest')} ${write(max)}`;
    });
    if (parts.length === 0) parts.push(speak('noTemperatures'));
    if (target) parts.push(`${nameOf(GraphKey.TARGET)} ${write(target)}`);
    return [speak('temperatureGraph'), ...parts].join('. ');
  };
  const readSample = (index: number): string => {
    const time = lines[0]?.pointsInRange[index]?.time ?? 0;
    const parts = lines.flatMap(({ key, pointsInRange }) => {
      const value = pointsInRange[index]?.value;
      return value === undefined ? [] : `${nameOf(key)} ${write(value)}`;
    });
    return [t('common:graphTime.time', { time: Math.round(time), style: 'long' }), ...parts].join(', ');
  };
  return { summarize, readSample, now: speak('now') };
}
