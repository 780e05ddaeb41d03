import { createMMKV } from 'react-native-mmkv';
import type { KeyValueStore } from './types';

const mmkv = createMMKV();

export const storage: KeyValueStore = {
  getBoolean: (key) => mmkv.getBoolean(key),
  getNumber: (key) => mmkv.getNumber(key),
  getString: (key) => mmkv.getString(key),
  set: (key, value) => mmkv.set(key, value),
  remove: (key) => {
    mmkv.remove(key);
  },
  subscribe: (listener) => {
    const subscription = mmkv.addOnValueChangedListener(listener);
    return () => subscription.remove();
  },
};
