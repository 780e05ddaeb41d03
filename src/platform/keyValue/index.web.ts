import { browserStorage, KEY_PREFIX, readStored } from './browserStorage';
import { createResilientStore } from './resilientStore';

export const storage = createResilientStore({
  getBoolean: (key) => {
    const text = readStored(key);
    return text === undefined ? undefined : text === 'true';
  },
  getNumber: (key) => {
    const text = readStored(key);
    return text === undefined ? undefined : Number(text);
  },
  getString: readStored,
  set: (key, value) => browserStorage.setItem(KEY_PREFIX + key, String(value)),
  remove: (key) => browserStorage.removeItem(KEY_PREFIX + key),
});
