import { select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { isCompleteList } from '@/cloud/removeNulls';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceProfileCategoriesSelector } from '@/state/device/baseSelectors';
import { deviceCategoriesSelector } from '@/state/device/selectors';
import { generateDevices } from './devices';

/**
 * Loads the user's appliances, or only one of them. `listed` has the devices service's records, `records` has the
 * app's. If `isComplete` is false, some appliances couldn't be read, so a missing one may still exist.
 */
export function* loadUserDevices(accessToken: string | undefined, deviceId?: string) {
  const listed = yield* fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'getUserDevices',
    functionParams: [false, deviceId],
    serviceParams: { accessToken },
  });
  // Don't treat a missing list as empty. The user would lose all appliances.
  if (!Array.isArray(listed)) throw Errors.App.InvalidResponse;
  const all =
    generateDevices({
      devices: listed,
      deviceCategories: yield* select(deviceProfileCategoriesSelector),
      categories: yield* select(deviceCategoriesSelector),
    }) ?? [];
  const records = all.filter(({ device_id }) => device_id);
  return { listed, records, isComplete: isCompleteList(listed) && records.length === all.length };
}
