import * as SecureStore from 'expo-secure-store';
import * as DeviceInfo from 'react-native-device-info';
import { systemLog } from '@/base/log';
import { storage } from '@/platform/keyValue';
import type { PhoneInformation } from './types';

const OWNER_KEY = 'phoneInfo.owner';
/**
 * Options of the secure store. Its entries can be read in the background, and aren't restored from a backup on another
 * phone.
 */
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/**
 * Returns the phone's id. If the phone was set up from another phone's backup, the library first returns the id of the
 * other phone, so request a new one. `OWNER_KEY` shows this: the backup restores it in the key-value store, but not in
 * the secure store.
 */
async function getUniqueId(): Promise<string> {
  const id = await DeviceInfo.getUniqueId();
  try {
    if ((await SecureStore.getItemAsync(OWNER_KEY, options)) === id) return id;
    const own = storage.getBoolean(OWNER_KEY) ? await DeviceInfo.syncUniqueId() : id;
    await SecureStore.setItemAsync(OWNER_KEY, own, options);
    storage.set(OWNER_KEY, true);
    return own;
  } catch (error) {
    systemLog.error('Failed to check whether the phone’s id is from a backup:', error);
    return id;
  }
}

export const phoneInfo: PhoneInformation = {
  properties: { ...DeviceInfo, getUniqueId },
  isLocationEnabled: DeviceInfo.isLocationEnabled,
  openLocationSettings: async () => undefined,
};
