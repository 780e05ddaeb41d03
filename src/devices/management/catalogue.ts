import { put, type SagaGenerator, select } from 'typed-redux-saga';
import { DeviceModelCategoryMap } from '@/base/catalogue/appliances';
import { getShortCode } from '@/base/catalogue/categoryShortCodes';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { btUniqueDeviceSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { getCategoryId, uniqueDevicesSelector } from '@/state/device/selectors';
import type { CategoryRecord, NotificationCategoryRecord } from '@/state/device/types';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';

/**
 * Requests a list from the devices service again and again until it arrives. Until then, the app uses the previous
 * list, which may be from before a restart.
 */
const loadListWithRetries = <Item>(
  name: string,
  request: () => SagaGenerator<Item[]>,
  store: (items: Item[]) => SagaGenerator<void>,
) =>
  retryUntilSuccess(
    function* () {
      const items = yield* request();
      if (!Array.isArray(items)) throw new Error('The answer holds no list');
      yield* store(items);
    },
    { onFailure: (error) => workerLog.error(`${name} saga error: `, error) },
  );

const indexBy = <Item>(items: Item[], readKey: (item: Item) => string | undefined): Record<string, Item> =>
  Object.fromEntries(items.map((item) => [readKey(item) ?? '', item]));

const byNumber = (a: NotificationCategoryRecord, b: NotificationCategoryRecord) =>
  (a.notification_category ?? 0) - (b.notification_category ?? 0);

/**
 * Stores the categories of appliances, which are part of the app. Without them, the records of appliances would have no
 * category.
 */
export function* loadDeviceCategories() {
  yield* put(actions.setDeviceState({ deviceCategories: CATEGORIES }));
}

/**
 * Adds the category to the records of appliances that were loaded before the list of categories. An appliance's
 * category defines which features it has.
 */
function* completeAppliances(deviceCategories: Record<string, CategoryRecord>) {
  const appliances = {
    ...(yield* select(btUniqueDeviceSelector)),
    ...(yield* select(uniqueDevicesSelector)),
  };
  for (const [deviceId, { device: identity }] of Object.entries(appliances)) {
    const shortCode = getShortCode(DeviceModelCategoryMap[identity?.model_number ?? '']);
    const category_uuid = getCategoryId({ deviceCategories, shortCode });
    if (identity?.category_uuid || !category_uuid) continue;
    const device = { device: { category_uuid } };
    yield* put(bluetoothActionCreators.updateDevice({ deviceId, device }));
    yield* put(actions.updateDevice({ deviceId, device }));
  }
}

export const loadCategories = () =>
  loadListWithRetries(
    'loadCategories',
    () =>
      fetchApi({ ...DEVICES_SERVICE, functionName: 'getDevicesCategories', functionParams: ['appliance'] }),
    function* (items) {
      const categories = indexBy(items, (item) => item.category_id);
      yield* put(actions.setDeviceState({ categories }));
      yield* completeAppliances(categories);
    },
  );

export const loadModels = () =>
  loadListWithRetries(
    'loadModels',
    () => fetchApi({ ...DEVICES_SERVICE, functionName: 'getDevicesModels', functionParams: ['appliance'] }),
    function* (items) {
      yield* put(actions.setDeviceState({ models: indexBy(items, (item) => item.model_number) }));
    },
  );

export const loadNotificationCategories = () =>
  loadListWithRetries(
    'loadNotificationCategories',
    () => fetchApi({ ...DEVICES_SERVICE, functionName: 'getNotificationCategories' }),
    function* (items) {
      yield* put(actions.setDeviceState({ notificationCategories: [...items].sort(byNumber) }));
    },
  );

/** Loads which features each firmware supports. */
export const getFeatureCompatibilities = () =>
  loadListWithRetries(
    'getFeatureCompatibilities',
    function* () {
      try {
        return yield* fetchApi({ ...DEVICES_SERVICE, functionName: 'getFeatureCompatibilities' });
      } catch (error) {
        yield* put(actions.retrieveFeatureCompatibilitiesFailed(getPromiseError(error)));
        throw error;
      }
    },
    function* (list) {
      yield* put(actions.retrieveFeatureCompatibilitiesSuccess(list));
    },
  );
