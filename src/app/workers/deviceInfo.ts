import { call, put } from 'typed-redux-saga';
import { sagaLog } from '@/base/log';
import { phoneInfo } from '@/platform/phoneInfo';
import type { PhoneReadings } from '@/platform/phoneInfo/types';
import { appActionCreators } from '@/state/app/actions';
import type { PhoneInfo } from '@/state/app/types';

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

export function* loadDeviceInfo() {
  try {
    yield* put(appActionCreators.setAppState({ deviceInfo: yield* call(readPhone) }));
  } catch (error) {
    sagaLog.error('loadDeviceInfo error:', error);
  }
}
