/** Thermometer operations whose duration is measured and sent to Sentry. */
export const ThermometerOperation = {
  GET_LATEST_PROBE_DATA: { op: 'thermometer.probe_data', name: 'Get fresh readings from the hub' },
  START_SESSION: { op: 'thermometer.start_session', name: 'Start a cook on the hub' },
} as const;
