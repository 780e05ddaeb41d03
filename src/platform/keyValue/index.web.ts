import { browserStorage, KEY_PREFIX } from './browserStorage';
import type { KeyValueStore } from './types';

const listeners = new Set<(key: string) => void>();

function read(key: string): string | undefined {
  return browserStorage.getItem(KEY_PREFIX + key) ?? undefined;
}

function notify(key: string): void {
  for (const listener of [...listeners]) listener(key);
}

export const storage: KeyValueStore = {
  getBoolean: (key) => {
    const text = read(key);
    return text === undefined ? undefined : text === 'true';
  },
  getNumber: (key) => {
    const text = read(key);
    return text === undefined ? undefined : Number(text);
  },
  getString: read,
  set: (key, value) => {
    browserStorage.setItem(KEY_PREFIX + key, String(value));
    notify(key);
  },
  remove: (key) => {
    browserStorage.removeItem(KEY_PREFIX + key);
    notify(key);
  },
  subscribe: (listener) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
};
