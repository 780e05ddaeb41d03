import { GraphKey } from '@/cooking/thermometer/state/sensorKeys';

type Readings = readonly (number | null | undefined)[];

const { AMBIENT, TARGET, INTERNAL, TIP1, TIP2, TIP3, TIP4 } = GraphKey;
const SERIES = [AMBIENT, TARGET, INTERNAL, TIP1, TIP2, TIP3, TIP4] as const;

type SeriesKey = (typeof SERIES)[number];

/** A sensor's last reading. Ignores gaps at the end. Undefined if there is no reading. */
export const getLastReading = (readings: Readings): number | undefined =>
  readings.findLast((reading) => reading != null) ?? undefined;

/** Series that have readings, in the order of their names above the graph. */
export const getValidKeys = (hasValue: Record<SeriesKey, boolean>): SeriesKey[] =>
  SERIES.filter((key) => hasValue[key]);
