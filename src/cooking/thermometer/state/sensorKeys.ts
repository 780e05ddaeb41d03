import { isValidReading, type SensorReadings } from '@/base/catalogue/probeReadings';
import type { ColorName } from '@/ui/design/tokens/colors';

export { getProbeVersionFromSensorData, type SensorReadings } from '@/base/catalogue/probeReadings';

/** Series of a graph. The values are also keys of texts and of data that is saved with a cook. */
export const GraphKey = {
  INTERNAL: 'internal',
  AMBIENT: 'ambient',
  TARGET: 'target',
  TIP1: 'tip1',
  TIP2: 'tip2',
  TIP3: 'tip3',
  TIP4: 'tip4',
  TIME: 'time',
  IC: 'ic',
} as const;
export type GraphKey = (typeof GraphKey)[keyof typeof GraphKey];

export const TIP_KEYS = [GraphKey.TIP1, GraphKey.TIP2, GraphKey.TIP3, GraphKey.TIP4] as const;
type TipKey = (typeof TIP_KEYS)[number];

/** Lines that are shown besides the target, for one sensor or for all of them, in drawing order. */
export const SINGLE_SENSOR_KEYS = [GraphKey.INTERNAL, GraphKey.AMBIENT] as const;
export const MULTI_SENSOR_KEYS = [...TIP_KEYS, GraphKey.AMBIENT] as const;

export const SENSOR_COLORS = {
  internal: 'surfaceSecondary',
  ambient: 'textDestructiveSecondary',
  target: 'textDestructionPrimary',
  tip1: 'surfaceAccent6',
  tip2: 'surfaceAccent7',
  tip3: 'surfaceAccent5',
  tip4: 'textDestructiveTertiary',
} as const satisfies Partial<Record<GraphKey, ColorName>>;

/** Opacity of a panel if the probe has an error or is disconnected, or if the cook was ended elsewhere. */
export const ERROR_OPACITY = 0.5;

/** Readings of the sensors that work. */
export const getValidatedSensorData = (readings: SensorReadings): SensorReadings =>
  Object.fromEntries(Object.entries(readings).filter(([, reading]) => isValidReading(reading)));

interface ProbeTemperatures {
  internalTemp: number | undefined;
  tip1Temp: number | undefined;
  tip2Temp: number | undefined;
  tip3Temp: number | undefined;
  tip4Temp: number | undefined;
}

/**
 * The sensor that measures the middle of the food. Values are rounded differently, so it is the one with the closest
 * reading.
 */
export function getInternalSensorKey({
  internalTemp,
  tip1Temp,
  tip2Temp,
  tip3Temp,
  tip4Temp,
}: ProbeTemperatures): TipKey | undefined {
  if (internalTemp === undefined) return undefined;
  const distances = [tip1Temp, tip2Temp, tip3Temp, tip4Temp].map((temp = Number.POSITIVE_INFINITY) =>
    Math.abs(temp - internalTemp),
  );
  const nearest = Math.min(...distances);
  return Number.isFinite(nearest) ? TIP_KEYS[distances.indexOf(nearest)] : undefined;
}
