import { FtoC } from '@/base/temperatureConversion';
import { secondsToTimeText } from '@/base/time/durations';
import { NO_READING, updateHandleText } from '@/cooking/thermometer/graphs/plot/textHandle';
import type { GraphPoint, GraphTextRef } from '@/cooking/thermometer/graphs/records';
import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';
import { i18n } from '@/i18n/i18n';

/** Returns a text such as "Elapsed Time: 02m 05s". */
export const formatTimeText = ({ time = 0 }: GraphPoint): string =>
  i18n.t('components:temperatureGraph.elapsedTime', {
    time: secondsToTimeText(time, { compact: true, showSeconds: true }),
  });

interface Temperature {
  /** In °F. */
  value: number;
  isCelsius: boolean;
}

/** Returns a text such as "165° F". */
export const formatTemperatureText = ({ value, isCelsius }: Temperature): string =>
  isCelsius ? `${FtoC(value)}° C` : `${Math.round(value)}° F`;

interface Chosen {
  key: GraphKey;
  dataPoint: GraphPoint | undefined;
  forwardRef: GraphTextRef | undefined;
  isCelsius: boolean;
}

/** Changes one of the texts above the graph to the value of the sample under the finger. */
export function updateRefText({ key, dataPoint, forwardRef, isCelsius }: Chosen): void {
  if (!dataPoint) return;
  const { value } = dataPoint;
  if (key === GraphKey.TIME) updateHandleText(forwardRef, key, formatTimeText(dataPoint));
  else
    updateHandleText(
      forwardRef,
      key,
      value === undefined ? NO_READING : formatTemperatureText({ value, isCelsius }),
    );
}
