import { delay, put, race, type SagaGenerator } from 'typed-redux-saga';
import { hasSameValues } from '@/base/fieldChanges';
import { isDeepEqual } from '@/base/isDeepEqual';
import { getRequestId } from '@/devices/protocol/requestId';
import { takePayload } from '@/state/access/outcome';
import { implementPromiseAction } from '@/state/access/promiseAction';
import type { deviceActionCreators as actions, CookerFavoritesChange } from '@/state/device/actions';
import type { CookerFavorite } from '@/state/device/types';
import { wifiActionCreators } from '@/state/wifi/actions';
import { sendToCooker } from './bulkCommand';

/** How long a cooker may take to report its favourites, in ms. */
const REPORT_LIMIT_MS = 3000;

/** Requests a cooker's favourites, which it only reports when asked. Returns undefined if it doesn't respond. */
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

/** Whether a cooker with these favourites has made the change. */
function isDone(
  favorites: readonly CookerFavorite[],
  { store = [], remove = [] }: CookerFavoritesChange,
): boolean {
  return (
    store.every((sent) => favorites.some((favorite) => hasSameValues(favorite, sent, isDeepEqual))) &&
    !favorites.some(({ id }) => id !== undefined && remove.includes(id))
  );
}

export function* readCookerFavorites({ payload }: ReturnType<typeof actions.readCookerFavorites>) {
  yield* readFavorites(payload.deviceId);
}

/** Changes a cooker's favourites. Returns whether that worked, even if the cooker's response is lost. */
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
