import type { TempUnit } from '@/base/temperatureUnit';
import { NO_READING, tellText } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { GraphPoint, GraphTextRef } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { formatTemperature } from '@/i18n/formatTemperature';
import { i18n } from '@/i18n/i18n';

/** A temperature as it stands beside the live graph, which has room for a tenth but not for the unit. */
export const writeReading = (temp: number, tempUnit: TempUnit | undefined): string =>
  formatTemperature({ temp, tempUnit, decimalPlaces: 1, shouldShowUnit: false });

interface Chosen {
  key: GraphKey;
  dataPoint: GraphPoint | undefined;
  forwardRef: GraphTextRef | undefined;
  tempUnit: TempUnit | undefined;
}

/** Tells the temperatures above the graph one of the sample under the finger. */
export function updateMultiSensorRefText({ key, dataPoint, forwardRef, tempUnit }: Chosen): void {
  if (!dataPoint) return;
  const { time = 0, value } = dataPoint;
  if (key === GraphKey.TIME) tellText(forwardRef, key, i18n.t('graphTime.time', { time }));
  else tellText(forwardRef, key, value === undefined ? NO_READING : writeReading(value, tempUnit));
}
