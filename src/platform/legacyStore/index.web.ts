import { browserStorage, KEY_PREFIX } from '../keyValue/browserStorage';
import type { LegacyStore } from './types';

// The library's browser side would list the key-value store's keys too, and the migration would move them.
export const legacyStore: LegacyStore = {
  getAllKeys: async () => {
    const keys = Array.from({ length: browserStorage.length }, (_, index) => browserStorage.key(index) ?? '');
    return keys.filter((key) => !key.startsWith(KEY_PREFIX));
  },
  getItem: async (key) => browserStorage.getItem(key),
  removeItem: async (key) => browserStorage.removeItem(key),
};
