import { call, put, select } from 'typed-redux-saga';
import { isDeepEqual } from '@/base/isDeepEqual';
import { sagaLog } from '@/base/log';
import { phoneInfo } from '@/platform/phoneInfo';
import type { PhoneReadings } from '@/platform/phoneInfo/types';
import { appActionCreators } from '@/state/app/actions';
import { deviceInfoSelector } from '@/state/app/selectors';
import type { PhoneInfo } from '@/state/app/types';
import { userClientActionCreators } from '@/state/userClient/actions';

/** What the app keeps of the phone's information, and the reading that fills it. */
export const infoList: [key: keyof PhoneInfo, reading: keyof PhoneReadings][] = [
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
  const offered = infoList.filter(([, reading]) => phoneInfo.readings[reading]);
  const entries = offered.map(async ([key, reading]) => [key, await phoneInfo.readings[reading]?.()]);
  return Object.fromEntries(await Promise.all(entries));
}

/**
 * What the last start has stored holds until the phone has told. The app may have been updated since, or moved to another phone
 * with all that it stores: a worker that has gone by that asks again.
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
