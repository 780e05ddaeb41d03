import { browserStorage, KEY_PREFIX } from './browserStorage';
import { createPatientStore } from './patientStore';

function read(key: string): string | undefined {
  return browserStorage.getItem(KEY_PREFIX + key) ?? undefined;
}

export const storage = createPatientStore({
  getBoolean: (key) => {
    const text = read(key);
    return text === undefined ? undefined : text === 'true';
  },
  getNumber: (key) => {
    const text = read(key);
    return text === undefined ? undefined : Number(text);
  },
  getString: read,
  set: (key, value) => browserStorage.setItem(KEY_PREFIX + key, String(value)),
  remove: (key) => browserStorage.removeItem(KEY_PREFIX + key),
});
