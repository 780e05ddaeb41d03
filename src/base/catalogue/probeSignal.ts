type Readings = readonly [lowest: number, highest: number];

/**
 * How well a hub hears its probes, the weakest first. Readings are in dBm and fill a signed byte, so that each of them has
 * a level. The steps are the thirds of a level.
 */
export const rssiSignalLevels = [
  {
    key: 'weak',
    range: [-128, -81],
    bucketedRange: [
      [-128, -93],
      [-92, -87],
      [-86, -81],
    ],
    color: 'textDestructiveSecondary',
    icon: 'signalWeak',
    listColor: 'textDestructiveSecondary',
  },
  {
    key: 'good',
    range: [-80, -66],
    bucketedRange: [
      [-80, -76],
      [-75, -71],
      [-70, -66],
    ],
    color: 'textAccent',
    icon: 'signalGood',
    listColor: 'textAccent',
  },
  {
    key: 'strong',
    range: [-65, 127],
    bucketedRange: [
      [-65, -61],
      [-60, -56],
      [-55, 127],
    ],
    color: 'textAccent',
    icon: 'signalStrong',
    listColor: 'textAccent',
  },
] as const;

const findReading = (ranges: readonly Readings[], rssi: number) =>
  ranges.findIndex(([lowest, highest]) => lowest <= rssi && rssi <= highest);

/** The places of the reading's level and of its step there, -1 for what no probe reports. */
export function getSignalPlace(rssi: number): { level: number; step: number } {
  const level = findReading(
    rssiSignalLevels.map(({ range }) => range),
    rssi,
  );
  return { level, step: findReading(rssiSignalLevels[level]?.bucketedRange ?? [], rssi) };
}
