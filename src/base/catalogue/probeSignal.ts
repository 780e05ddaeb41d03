type Readings = readonly [lowest: number, highest: number];

/**
 * Levels of the radio signal between hub and probe, weakest first. `range` is in dBm. The ranges cover a signed byte,
 * so that every reading has a level. `bucketedRange` divides a level into three steps.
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

const findRangeIndex = (ranges: readonly Readings[], rssi: number) =>
  ranges.findIndex(([lowest, highest]) => lowest <= rssi && rssi <= highest);

/**
 * Returns the index of the reading's level in `rssiSignalLevels`, and of its step in that level. -1 if the reading is
 * outside all ranges.
 */
export function getSignalLevel(rssi: number): { level: number; step: number } {
  const level = findRangeIndex(
    rssiSignalLevels.map(({ range }) => range),
    rssi,
  );
  return { level, step: findRangeIndex(rssiSignalLevels[level]?.bucketedRange ?? [], rssi) };
}
