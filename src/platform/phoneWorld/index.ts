import type { SimulatorLink } from './types';

/** Does nothing on a real phone, where nothing is simulated. */
export const { onPhoneEvent, sendToSimulator, getSimulatorValue }: SimulatorLink = {
  onPhoneEvent: () => () => {},
  sendToSimulator: () => {},
  getSimulatorValue: async () => undefined,
};
