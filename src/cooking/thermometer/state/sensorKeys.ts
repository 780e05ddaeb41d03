import { isReading, type SensorReadings } from '@/base/catalogue/probeReadings';
import type { ColorName } from '@/ui/design/tokens/colors';

export { getProbeVersionFromSensorData, type SensorReadings } from '@/base/catalogue/probeReadings';

/** The series of temperatures. Their values also name texts and what is stored of a cook. */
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

/** What is drawn beside the target with one sensor in view, and with all of them, in the order of drawing. */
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

/** Of a panel whose probe has an error, is out of reach, or whose cook was ended elsewhere. */
export const ERROR_OPACITY = 0.5;

/** The readings of the sensors that work. */
export const getValidatedSensorData = (readings: SensorReadings): SensorReadings =>
  Object.fromEntries(Object.entries(readings).filter(([, reading]) => isReading(reading)));

interface ProbeTemperatures {
  internalTemp: number | undefined;
  tip1Temp: number | undefined;
  tip2Temp: number | undefined;
  tip3Temp: number | undefined;
  tip4Temp: number | undefined;
}

/** The sensor that the probe takes for the middle of the food. Each report rounds in its own way, so the nearest one is it. */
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
