import { reloadAppAsync } from 'expo';
import type { Restart } from './types';

export const restart: Restart = {
  restartApp: () => reloadAppAsync(),
  // All of the code is on the phone.
  restartIfOutdated: async () => {},
};
