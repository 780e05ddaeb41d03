import { createMMKV } from 'react-native-mmkv';
import { createResilientStore } from './resilientStore';

const mmkv = createMMKV();

export const storage = createResilientStore({
  getBoolean: (key) => mmkv.getBoolean(key),
  getNumber: (key) => mmkv.getNumber(key),
  getString: (key) => mmkv.getString(key),
  set: (key, value) => mmkv.set(key, value),
  remove: (key) => {
    mmkv.remove(key);
  },
});
