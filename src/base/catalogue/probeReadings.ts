/**
 * Above every temperature, in °F as in tenths of a degree Celsius. Probes and hubs report a broken sensor by a number
 * from here on.
 */
export const SENSOR_FAIL_THRESHOLD = 30_000;

/** The sensors along a probe's shaft, in °F; one that hasn't reported has no value. */
export type SensorReadings = Partial<Record<'tip1' | 'tip2' | 'tip3' | 'tip4', number | undefined>>;

/** Whether it comes from a sensor that works. */
export const isReading = (temperature: number | undefined): temperature is number =>
  temperature !== undefined && temperature < SENSOR_FAIL_THRESHOLD;

/** Nothing for a broken sensor. */
export const getReading = (temperature: number | undefined) =>
  isReading(temperature) ? temperature : undefined;

/** The generation of a probe's sensors; "v1" has a single one. */
export function getProbeVersionFromSensorData(readings: SensorReadings | undefined): 'v1' | 'v2' | 'v3' {
  const { tip1, tip2, tip3, tip4 } = readings ?? {};
  if (![tip1, tip2, tip3].every(isReading)) return 'v1';
  return isReading(tip4) ? 'v3' : 'v2';
}

/** How often a hub reports, in seconds: while somebody looks at a cook of it, and else. */
export const ACTIVE_DT_INTERVAL = 2;
export const INACTIVE_DT_INTERVAL = 10;

/** °F. */
const AMBIENT_LIMIT = 600;
const INTERNAL_LIMIT = 220;

interface Temperatures {
  ambientTemp?: number | undefined;
  internalTemp?: number | undefined;
}

const reaches = (value: number | undefined, limit: number) => value !== undefined && value >= limit;

export const isProbeSensorFail = ({ ambientTemp, internalTemp }: Temperatures): boolean =>
  reaches(ambientTemp, SENSOR_FAIL_THRESHOLD) || reaches(internalTemp, SENSOR_FAIL_THRESHOLD);

export const isProbeOverheat = ({ ambientTemp, internalTemp }: Temperatures): boolean =>
  reaches(ambientTemp, AMBIENT_LIMIT) || reaches(internalTemp, INTERNAL_LIMIT);

/** The alert of a probe: "sa_", the component and its alert. */
export function getProbeErrorCode({
  isSensorFail,
  isOverheat,
}: {
  isSensorFail: boolean;
  isOverheat: boolean;
}): string | undefined {
  if (isOverheat) return 'sa_2_1';
  return isSensorFail ? 'sa_2_2' : undefined;
}

/** By which a hub's clock may be ahead of the phone's. */
const CLOCK_TOLERANCE_SEC = 60;

/**
 * When a probe was last read, in seconds. A time that is still to come was noted before somebody set the phone's clock
 * right: until then every new reading would count as old.
 */
export const getReadingTime = ({ time_stamp = 0 }: { time_stamp?: number }, nowSec: number): number =>
  time_stamp > nowSec + CLOCK_TOLERANCE_SEC ? 0 : time_stamp;

/** Whether the air around the food is worth showing (°F); undecided between warm and hot. */
export function shouldShowAmbient(ambientTemp: number | undefined): boolean | undefined {
  if (ambientTemp === undefined || (ambientTemp >= 113 && ambientTemp <= 122)) return undefined;
  return ambientTemp > 122;
}

const temperatures = [
  'ambient_temp',
  'internal_temp',
  'tip1_temp',
  'tip2_temp',
  'tip3_temp',
  'tip4_temp',
] as const;
const judgements = ['is_sensor_fail', 'is_overheat', 'showAmbient'] as const;
const notified = [
  ...temperatures,
  ...judgements,
  'ic_temp',
  'registered',
  'battery_level',
  'is_incompatible',
] as const;
const reported = [
  ...notified,
  'name',
  'number',
  'serial_number',
  'service_config',
  'size',
  'color',
  'type',
  'fw_version',
  'hw_version',
] as const;

/** What a reading from each source says of a probe. An older reading from elsewhere may not overwrite it. */
export const ProbeUpdateSourceMap = {
  insta_read: [...temperatures, ...judgements, 'battery_level'],
  bluetooth_notify: notified,
  bluetooth_read: reported,
  wifi: reported,
} as const satisfies Record<string, readonly string[]>;
