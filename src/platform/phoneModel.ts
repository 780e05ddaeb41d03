import { Platform } from 'react-native';

const level = Platform.OS === 'android' ? Number(Platform.Version) : 0;

export const phoneModel = {
  /** Android's API level; 0 on other systems. */
  androidLevel: level,
  /** Scanning for Bluetooth needs the location permission and the phone's location service. */
  locationRequired: level >= 23 && level <= 30,
  /** Bluetooth has permissions of its own, to scan and to connect. */
  scanAndConnectRequired: level >= 31,
  /** Bluetooth has one permission for everything. */
  bluetoothRequired: Platform.OS === 'ios',
};
