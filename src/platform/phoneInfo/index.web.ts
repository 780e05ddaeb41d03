import { storage } from '@/platform/keyValue';
import { expo } from '../../../app.json';
import type { PhoneInformation } from './types';

const UNIQUE_ID_KEY = 'phoneInfo.uniqueId';
const FIRST_START_KEY = 'phoneInfo.firstStart';

/**
 * Returns a random id. The browser's own `randomUUID` isn't used, because it is missing on pages loaded over plain
 * HTTP.
 */
const makeId = () =>
  Array.from(crypto.getRandomValues(new Uint8Array(16)), (byte) => byte.toString(16).padStart(2, '0')).join(
    '',
  );

export const phoneInfo: PhoneInformation = {
  properties: {
    async getUniqueId() {
      const id = storage.getString(UNIQUE_ID_KEY) ?? makeId();
      storage.set(UNIQUE_ID_KEY, id);
      return id;
    },
    getVersion: () => expo.version,
    getDeviceName: async () => 'Browser',
    isTablet: () => false,
    getSystemName: () => 'Web',
    async getFirstInstallTime() {
      const time = storage.getNumber(FIRST_START_KEY) ?? Date.now();
      storage.set(FIRST_START_KEY, time);
      return time;
    },
  },
  isLocationEnabled: async () => true,
  openLocationSettings: async () => undefined,
};
