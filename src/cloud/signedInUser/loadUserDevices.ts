import { select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { isWhole } from '@/cloud/soundLists';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector } from '@/state/device/selectors';
import { generateDevices } from './devices';

/**
 * The user's appliances, or one of them: `listed` as the devices service answers, `records` as the app keeps them. Unless that
 * `isComplete`, the app couldn't read all, and one that isn't among them may well be there.
 */
export function* loadUserDevices(accessToken: string | undefined, deviceId?: string) {
  const listed = yield* fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'getUserDevices',
    functionParams: [false, deviceId],
    serviceParams: { accessToken },
  });
  // Taken for an empty list, an answer without one would cost people all their appliances.
  if (!Array.isArray(listed)) throw Errors.App.InvalidResponse;
  const all =
    generateDevices({
      devices: listed,
      deviceCategories: yield* select(deviceProfileCategoriesSelector),
      categories: yield* select(deviceCategoriesSelector),
    }) ?? [];
  const records = all.filter(({ device_id }) => device_id);
  return { listed, records, isComplete: isWhole(listed) && records.length === all.length };
}
