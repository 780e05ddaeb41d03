import { createAndroidManager } from './android.ts';
import { createIPhoneManager } from './iPhone.ts';

/** By the phone's system. */
export const createNativeManager = { android: createAndroidManager, ios: createIPhoneManager };
