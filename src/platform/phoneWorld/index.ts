import type { SimulatorConnection } from './types';

/** Does nothing on a real phone, where nothing is simulated. */
export const { onPhoneEvent, sendToSimulator, getSimulatorValue }: SimulatorConnection = {
  onPhoneEvent: () => () => {},
  sendToSimulator: () => {},
  getSimulatorValue: async () => undefined,
};
