import { select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector } from '@/state/device/selectors';
import { generateDevices } from './devices';

/** The user's appliances, or one of them: `listed` as the devices service answers, `records` as the app keeps them. */
export function* loadUserDevices(accessToken: string | undefined, deviceId?: string) {
  const listed = yield* fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'getUserDevices',
    functionParams: [false, deviceId],
    serviceParams: { accessToken },
  });
  // Taken for an empty list, an answer without one would cost people all their appliances.
  if (!Array.isArray(listed)) throw Errors.App.InvalidResponse;
  const records = generateDevices({
    devices: listed,
    deviceCategories: yield* select(deviceProfileCategoriesSelector),
    categories: yield* select(deviceCategoriesSelector),
  });
  return { listed, records: records ?? [] };
}
