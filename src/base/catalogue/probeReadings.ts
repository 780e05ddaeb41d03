/**
 * Lowest reading that means a broken sensor. No real temperature is that high, neither in °F nor in tenths of a degree
 * Celsius.
 */
export const SENSOR_FAIL_THRESHOLD = 30_000;

/** Readings of the sensors along a probe's shaft, in °F. Undefined if a sensor hasn't reported. */
export type SensorReadings = Partial<Record<'tip1' | 'tip2' | 'tip3' | 'tip4', number | undefined>>;

/** Whether the temperature comes from a working sensor. */
export const isValidReading = (temperature: number | undefined): temperature is number =>
  temperature !== undefined && temperature < SENSOR_FAIL_THRESHOLD;

/** Returns undefined for a broken sensor. */
export const getValidReading = (temperature: number | undefined) =>
  isValidReading(temperature) ? temperature : undefined;

/** Returns the generation of a probe's sensors. "v1" has only one sensor. */
export function getProbeVersionFromSensorData(readings: SensorReadings | undefined): 'v1' | 'v2' | 'v3' {
  const { tip1, tip2, tip3, tip4 } = readings ?? {};
  if (![tip1, tip2, tip3].every(isValidReading)) return 'v1';
  return isValidReading(tip4) ? 'v3' : 'v2';
}

/**
 * Time between two reports of a hub, in seconds. The shorter one applies while the user is viewing one of the hub's
 * cooks.
 */
export const ACTIVE_DT_INTERVAL = 2;
export const INACTIVE_DT_INTERVAL = 10;

/** Limits above which a probe is overheated, in °F. */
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

/**
 * Returns the code of a probe's alert: "sa_", the component and the alert's number. Undefined if the probe has no
 * problem.
 */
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

/** Time in seconds by which a hub's clock may be ahead of the phone's. */
const CLOCK_TOLERANCE_SEC = 60;

/**
 * Returns the time of a probe's last reading, in seconds. A time in the future counts as 0: it was recorded before the
 * phone's clock was corrected, and would make all new readings look older.
 */
export const getReadingTime = ({ time_stamp = 0 }: { time_stamp?: number }, nowSec: number): number =>
  time_stamp > nowSec + CLOCK_TOLERANCE_SEC ? 0 : time_stamp;

/**
 * Whether to show the temperature of the air around the food, which is in °F. Undefined between warm and hot: the app
 * then keeps its previous choice.
 */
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
const derivedFields = ['is_sensor_fail', 'is_overheat', 'showAmbient'] as const;
const notified = [
  ...temperatures,
  ...derivedFields,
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

/**
 * Fields that each source of readings sets. If a newer reading has set them, an older one from another source must not
 * overwrite them.
 */
export const ProbeUpdateSourceMap = {
  insta_read: [...temperatures, ...derivedFields, 'battery_level'],
  bluetooth_notify: notified,
  bluetooth_read: reported,
  wifi: reported,
} as const satisfies Record<string, readonly string[]>;
