import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { hasFields } from '@/base/fieldChanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import type { deviceActionCreators as actions, FavoritesChange } from '@/state/device/actions';
import type { CookerFavorite } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { sendToCooker } from './bulkCommand';

/** How long a cooker may take to say which favourites it has. */
const REPORT_LIMIT_MS = 3000;

/** Cookers tell of their favourites only when somebody asks. Gives nothing when there is no answer. */
function* readFavorites(deviceId: string): SagaGenerator<CookerFavorite[] | undefined> {
  const command = getRequestId('v1');
  const payload = { updates: ['get_object'], values: [{ object: ['favorites'], command }] };
  yield* put(wifiActionCreators.publish({ deviceId, payload, version: 'v1' }));
  const { report } = yield* race({
    report: takePayload(
      wifiActionCreators.notify,
      ({ device, ...candidate }) => candidate.deviceId === deviceId && device?.last_command?.id === command,
    ),
    silence: delay(REPORT_LIMIT_MS),
  });
  return report?.device?.favorites;
}

/** Whether a cooker with these favourites has carried the change out. */
function isDone(favorites: readonly CookerFavorite[], { store = [], remove = [] }: FavoritesChange): boolean {
  return (
    store.every((sent) => favorites.some((kept) => hasFields(kept, sent, isDeepEqual))) &&
    !favorites.some(({ id }) => id !== undefined && remove.includes(id))
  );
}

export function* readCookerFavorites({ payload }: ReturnType<typeof actions.readCookerFavorites>) {
  yield* readFavorites(payload.deviceId);
}

/** Changes what a cooker keeps, and gives whether it did. Its word for that may get lost on the way. */
export const changeCookerFavoritesPromise = (
  action: ReturnType<typeof actions.changeCookerFavoritesPromise>,
) =>
  implementPromiseAction(action, function* () {
    const { deviceId, store, remove } = action.payload;
    const order = store
      ? ({ setters: ['set_favorite'], value: { favorites: store } } as const)
      : ({ setters: ['remove_favorite'], value: { id: remove } } as const);
    const isConfirmed = yield* sendToCooker({ deviceId, ...order });
    const favorites = yield* readFavorites(deviceId);
    return isConfirmed || (!!favorites && isDone(favorites, action.payload));
  });
