import type { TempUnit } from '@/base/temperatureUnit';
import { NO_READING, updateHandleText } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { GraphPoint, GraphTextRef } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';

/**
 * Temperature beside the live graph, as exact as in the page's title. There is room for a decimal place, but not for the
 * unit.
 */
export const formatReading = (temp: number, tempUnit: TempUnit | undefined): string =>
  formatTemperature({ temp, tempUnit, decimalPlaces: 1, shouldShowUnit: false });

interface Chosen {
  key: GraphKey;
  dataPoint: GraphPoint | undefined;
  forwardRef: GraphTextRef | undefined;
  tempUnit: TempUnit | undefined;
}

/** Changes one of the temperatures above the graph to that of the sample under the finger. */
export function updateMultiSensorRefText({ key, dataPoint, forwardRef, tempUnit }: Chosen): void {
  if (!dataPoint) return;
  const { time = 0, value } = dataPoint;
  if (key === GraphKey.TIME) updateHandleText(forwardRef, key, i18n.t('graphTime.time', { time }));
  else updateHandleText(forwardRef, key, value === undefined ? NO_READING : formatReading(value, tempUnit));
}
