/** Work with thermometers whose duration the crash reports compare. */
export const ThermometerWork = {
  GET_LATEST_PROBE_DATA: { op: 'thermometer.probe_data', name: 'Get fresh readings from the hub' },
} as const;
