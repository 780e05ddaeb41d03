import { createMMKV } from 'react-native-mmkv';
import { createPatientStore } from './patientStore';

const mmkv = createMMKV();

export const storage = createPatientStore({
  getBoolean: (key) => mmkv.getBoolean(key),
  getNumber: (key) => mmkv.getNumber(key),
  getString: (key) => mmkv.getString(key),
  set: (key, value) => mmkv.set(key, value),
  remove: (key) => {
    mmkv.remove(key);
  },
});
