import { call, put, select } from 'typed-redux-saga';
import { isDeepEqual } from '@/base/isDeepEqual';
import { sagaLog } from '@/base/log';
import { phoneInfo } from '@/platform/phoneInfo';
import type { PhoneProperties } from '@/platform/phoneInfo/types';
import { appActionCreators } from '@/state/app/actions';
import { deviceInfoSelector } from '@/state/app/selectors';
import type { PhoneInfo } from '@/state/app/types';
import { userClientActionCreators } from '@/state/userClient/actions';

/** Keys of the stored data about the phone, each with the name of the function that reads its value. */
export const infoList: [key: keyof PhoneInfo, reading: keyof PhoneProperties][] = [
  ['UNIQUE_ID', 'getUniqueId'],
  ['DEVICE_ID', 'getDeviceId'],
  ['APP_VERSION', 'getVersion'],
  ['SYSTEM_VERSION', 'getSystemVersion'],
  ['DEVICE_NAME', 'getDeviceName'],
  ['MODEL', 'getModel'],
  ['IS_TABLET', 'isTablet'],
  ['BRAND', 'getBrand'],
  ['MANUFACTURER', 'getManufacturer'],
  ['SYSTEM_NAME', 'getSystemName'],
  ['BUILD_NUMBER', 'getBuildNumber'],
  ['FIRST_INSTALL_TIME', 'getFirstInstallTime'],
];

async function readPhone(): Promise<PhoneInfo> {
  const offered = infoList.filter(([, reading]) => phoneInfo.properties[reading]);
  const entries = offered.map(async ([key, reading]) => [key, await phoneInfo.properties[reading]?.()]);
  return Object.fromEntries(await Promise.all(entries));
}

/**
 * Updates the stored data about the phone. They may have changed since the last start, because the app was updated or
 * moved to another phone. In that case the phone is registered again, as the registration may have used the old data.
 */
export function* loadDeviceInfo() {
  try {
    const stored = yield* select(deviceInfoSelector);
    const deviceInfo = yield* call(readPhone);
    yield* put(appActionCreators.setAppState({ deviceInfo }));
    if (!isDeepEqual(stored, deviceInfo)) yield* put(userClientActionCreators.handleUserClients());
  } catch (error) {
    sagaLog.error('loadDeviceInfo error:', error);
  }
}
