import { browserStorage, KEY_PREFIX } from '../keyValue/browserStorage';
import type { LegacyStore } from './types';

// Leaves out the keys of the key-value store, which uses the same browser storage. The library's version for browsers
// would list them, too, and the migration would then move them.
export const legacyStore: LegacyStore = {
  getAllKeys: async () => {
    const keys = Array.from({ length: browserStorage.length }, (_, index) => browserStorage.key(index) ?? '');
    return keys.filter((key) => !key.startsWith(KEY_PREFIX));
  },
  getItem: async (key) => browserStorage.getItem(key),
  removeItem: async (key) => browserStorage.removeItem(key),
};
