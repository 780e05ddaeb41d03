import * as SecureStore from 'expo-secure-store';
import * as DeviceInfo from 'react-native-device-info';
import { systemLog } from '@/base/log';
import { storage } from '@/platform/keyValue';
import type { PhoneInformation } from './types';

const OWNER_KEY = 'phoneInfo.owner';
/** Read in the background, too, and left behind by a backup. */
const options = { keychainAccessible: SecureStore.AFTER_FIRST_UNLOCK_THIS_DEVICE_ONLY };

/**
 * A phone that was set up from another's backup comes with the other's id. It has the note beside the app's values, which says that
 * the id's owner is marked, but not the mark.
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
    systemLog.error('The owner of the phone’s id is unknown:', error);
    return id;
  }
}

export const phoneInfo: PhoneInformation = {
  readings: { ...DeviceInfo, getUniqueId },
  isLocationEnabled: DeviceInfo.isLocationEnabled,
  openLocationSettings: async () => undefined,
};
