/** Work with thermometers whose duration the crash reports compare. */
export const ThermometerWork = {
  GET_LATEST_PROBE_DATA: { op: 'thermometer.probe_data', name: 'Get fresh readings from the hub' },
  START_SESSION: { op: 'thermometer.start_session', name: 'Start a cook on the hub' },
} as const;
