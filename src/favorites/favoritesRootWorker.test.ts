import { expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { favoritesOf } from '../../simulator/services/userActivity';
import { favoritesRootWorker } from './favoritesRootWorker';

test('a cook is kept in the account until it is removed, and a refusal says why', async () => {
  const { cloud, user, issueToken } = await startSignedInCloud();
  const signedIn = { ...user, token: issueToken(), expires_at: Date.now() + 3600_000 };
  const { dispatch, getState } = startTestStore({
    families: [favoritesRootWorker],
    state: { Auth: { user: signedIn } },
  });
  const favorites = () => getState().Favorite;
  const save = (name: string) =>
    dispatch(
      actions.postFavoriteCalculation({ name, model_number: 'TV12-1-HUB', data: { target_temp: 145 } }),
    );

  save('Roast');
  await vi.waitFor(() => expect(favorites().savingAppFave).toBe(false));
  const [stored] = favoritesOf(cloud).all();
  expect(stored).toMatchObject({ name: 'Roast', user_id: user.user_id, data: { target_temp: 145 } });
  expect(favorites().favoriteCalculations).toEqual([stored]);

  const path = '/users/favorite-calculations';
  cloud.switches.add({ path, status: 400, code: 'Full', message: 'No room', times: 1 });
  save('Stew');
  await vi.waitFor(() => expect(favorites().favoriteCalculationError).toBe('No room'));
  expect(favorites()).toMatchObject({ savingAppFave: false, favoriteCalculations: [stored] });

  dispatch(actions.deleteFavoriteCalculation({ calculationId: 'unknown' }));
  await vi.waitFor(() => expect(favorites().favoriteCalculationError).toBe('There is no such record'));
  expect(favorites()).toMatchObject({ deletingAppFave: false, favoriteCalculations: [stored] });

  dispatch(actions.deleteFavoriteCalculation({ calculationId: stored?.favorite_calculation_id ?? '' }));
  await vi.waitFor(() => expect(favorites().favoriteCalculations).toEqual([]));
  expect(favoritesOf(cloud).all()).toEqual([]);
});

test('a photo from the phone is stored before the favourite that shows it', async () => {
  const { cloud, user, issueToken } = await startSignedInCloud();
  config.MEDIA_ENDPOINT = `${cloud.url}/media`;
  const signedIn = { ...user, token: issueToken(), expires_at: Date.now() + 3600_000 };
  const { dispatch, getState } = startTestStore({
    families: [favoritesRootWorker, cameraSaga],
    state: { Auth: { user: signedIn } },
  });
  const data = { icon: 'data:image/jpeg;base64,AQID', notes: 'Salt' };
  const save = () => dispatch(actions.postFavoriteCalculation({ name: 'Roast', model_number: 'TV12', data }));
  const isSaved = () => vi.waitFor(() => expect(getState().Favorite.savingAppFave).toBe(false));

  cloud.switches.add({ path: '/photo-storage', status: 403, times: 1 });
  save();
  await isSaved();
  expect(getState().Favorite.favoriteCalculationError).toBeTruthy();
  expect(favoritesOf(cloud).all()).toEqual([]);

  save();
  await isSaved();
  const [stored] = favoritesOf(cloud).all();
  expect(stored?.data).toEqual({ icon: expect.stringContaining(config.MEDIA_ENDPOINT), notes: 'Salt' });
  const photo = await fetch(String(stored?.data.icon));
  expect([...new Uint8Array(await photo.arrayBuffer())]).toEqual([1, 2, 3]);
});
