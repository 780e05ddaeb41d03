import { put, type SagaGenerator } from 'typed-redux-saga';
import { CATEGORIES } from '@/base/catalogue/profiles';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { deviceActionCreators as actions } from '@/state/device/actions';
import type { DeviceSliceState, NotificationCategoryRecord } from '@/state/device/types';

/** Stores one list of the devices service. After a failure the last one stays, also from an earlier run. */
function* store<Item>(
  name: string,
  ask: SagaGenerator<Item[]>,
  arrange: (items: Item[]) => Partial<DeviceSliceState>,
) {
  try {
    const items = yield* ask;
    if (!Array.isArray(items)) throw new Error('The answer holds no list');
    yield* put(actions.setDeviceState(arrange(items)));
  } catch (error) {
    workerLog.error(`${name} saga error: `, error);
  }
}

const indexBy = <Item>(items: Item[], readKey: (item: Item) => string | undefined): Record<string, Item> =>
  Object.fromEntries(items.map((item) => [readKey(item) ?? '', item]));

const byNumber = (a: NotificationCategoryRecord, b: NotificationCategoryRecord) =>
  (a.notification_category ?? 0) - (b.notification_category ?? 0);

/** The app's own profiles, without which records of appliances lack their family. */
export function* loadDeviceCategories() {
  yield* put(actions.setDeviceState({ deviceCategories: CATEGORIES }));
}

export function* loadCategories() {
  const ask = fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'getDevicesCategories',
    functionParams: ['appliance'],
  });
  yield* store('loadCategories', ask, (items) => ({
    categories: indexBy(items, (item) => item.category_id),
  }));
}

export function* loadModels() {
  const ask = fetchApi({
    ...DEVICES_SERVICE,
    functionName: 'getDevicesModels',
    functionParams: ['appliance'],
  });
  yield* store('loadModels', ask, (items) => ({ models: indexBy(items, (item) => item.model_number) }));
}

export function* loadNotificationCategories() {
  const ask = fetchApi({ ...DEVICES_SERVICE, functionName: 'getNotificationCategories' });
  yield* store('loadNotificationCategories', ask, (items) => ({
    notificationCategories: [...items].sort(byNumber),
  }));
}

/** What the firmware of which appliance can do. */
export function* getFeatureCompatibilities() {
  try {
    const list = yield* fetchApi({ ...DEVICES_SERVICE, functionName: 'getFeatureCompatibilities' });
    yield* put(actions.retrieveFeatureCompatibilitiesSuccess(list));
  } catch (error) {
    workerLog.error('getFeatureCompatibilities saga error: ', error);
    yield* put(actions.retrieveFeatureCompatibilitiesFailed(getPromiseError(error)));
  }
}
