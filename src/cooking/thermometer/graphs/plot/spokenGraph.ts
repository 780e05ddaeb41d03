/*
 * Turns the plotted lines into translated sentences with temperatures in the user's unit. The
 * summary scans all samples of each line, while reading one sample only looks up the same index in
 * each line. Both leave out lines that have no value to report.
 */
import type { TempUnit } from '@/base/temperatureUnit';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { useTranslation } from '@/i18n/useTranslation';
import { getValueBounds } from './samples';
import type { PlotLine } from './usePlot';

interface Options {
  lines: readonly PlotLine[];
  /** In °F. */
  target: number | undefined;
  tempUnit: TempUnit | undefined;
}

/** Texts for screen readers: a summary of the graph, and the values of a sample. */
export function useGraphDescription({ lines, target, tempUnit }: Options) {
  const getAccessibleName = useAccessibilityNames();
  const { t } = useTranslation('components');
  const nameOf = (key: PlotLine['key']) =>
    key === GraphKey.IC ? t('temperatureGraph.ic') : t(`graphSelectionRow.${key}`);
  const formatTemp = (temp: number) => formatTemperature({ temp, tempUnit, decimalPlaces: 1 });

  const summarize = (): string => {
    const parts = lines.flatMap(({ key, pointsInRange }) => {
      const bounds = getValueBounds([pointsInRange]);
      if (!bounds) return [];
      // Trailing gaps are skipped: after 70, 72 and a missing value, the latest temperature is 72.
      const latest = pointsInRange.findLast(({ value }) => value !== undefined)?.value ?? bounds.max;
      const { min, max } = bounds;
      return `${nameOf(key)} ${formatTemp(latest)}, ${getAccessibleName('lowest')} ${formatTemp(min)}, ${getAccessibleName('highest')} ${formatTemp(max)}`;
    });
    // Without any reading the summary says so, and a target can still follow.
    if (parts.length === 0) parts.push(getAccessibleName('noTemperatures'));
    if (target) parts.push(`${nameOf(GraphKey.TARGET)} ${formatTemp(target)}`);
    return [getAccessibleName('temperatureGraph'), ...parts].join('. ');
  };
  const readSample = (index: number): string => {
    // The first line's time is spoken for all lines, so an index must mean the same moment in each
    // of them.
    const time = lines[0]?.pointsInRange[index]?.time ?? 0;
    const parts = lines.flatMap(({ key, pointsInRange }) => {
      // A line with a gap at this sample, or with fewer samples, is not mentioned.
      const value = pointsInRange[index]?.value;
      return value === undefined ? [] : `${nameOf(key)} ${formatTemp(value)}`;
    });
    return [t('common:graphTime.time', { time: Math.round(time), style: 'long' }), ...parts].join(', ');
  };
  return { summarize, readSample, now: getAccessibleName('now') };
}
