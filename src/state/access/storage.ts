import { useCallback, useSyncExternalStore } from 'react';
import { storage } from '@/platform/keyValue';
import type { Value } from '@/platform/keyValue/types';

export const getStorageBoolean = (key: string) => storage.getBoolean(key);
export const getStorageNumber = (key: string) => storage.getNumber(key);
export const getStorageString = (key: string) => storage.getString(key);
export const setStorageItem = (key: string, value: Value) => storage.set(key, value);
/** @public */
export const removeStorageItem = (key: string) => storage.remove(key);

export const persistStorage = {
  getItem: async (key: string) => storage.getString(key),
  setItem: async (key: string, value: string) => storage.set(key, value),
  removeItem: async (key: string) => storage.remove(key),
};

function useStorage<Type extends Value>(key: string, read: (key: string) => Type | undefined) {
  const value = useSyncExternalStore(storage.subscribe, () => read(key));
  const setValue = useCallback((next: Type) => void storage.set(key, next), [key]);
  return [value, setValue] as const;
}

/**
 * Returns the key's value and a setter. The value is undefined if the key is missing. The view updates whenever the
 * value changes.
 */
export const useStorageBoolean = (key: string) => useStorage(key, getStorageBoolean);
export const useStorageNumber = (key: string) => useStorage(key, getStorageNumber);
export const useStorageString = (key: string) => useStorage(key, getStorageString);
