import { Platform } from 'react-native';

/** Android's API level; 0 on other systems. */
export const androidLevel = Platform.OS === 'android' ? Number(Platform.Version) : 0;

/** Scanning for Bluetooth needs the location permission and the phone's location service. */
export const locationRequired = androidLevel >= 23 && androidLevel <= 30;
/** Bluetooth has permissions of its own, to scan and to connect. */
export const scanAndConnectRequired = androidLevel >= 31;
/** Bluetooth has one permission for everything. */
export const bluetoothRequired = Platform.OS === 'ios';
