import { createAndroidManager } from './android.ts';
import { createIPhoneManager } from './iPhone.ts';

/** For each operating system, the function that creates the fake of the native Bluetooth module. */
export const nativeManagerFactories = { android: createAndroidManager, ios: createIPhoneManager };
