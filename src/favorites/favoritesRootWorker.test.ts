import { expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { authActionCreators } from '@/state/auth/actions';
import { cameraActionCreators } from '@/state/camera/actions';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import type { slices } from '@/state/slices';
import { drawPhotosInNode } from '@/testing/photosInNode';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { favoritesOf } from '../../simulator/services/userActivity';
import { favoritesRootWorker } from './favoritesRootWorker';

drawPhotosInNode();

test('a cook is kept in the account until it is removed, and a refusal says why', async () => {
  const { cloud, user, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [favoritesRootWorker],
    state: { Auth: { user: createSession() } },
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
  // The list may be quicker than the answer that it was saved.
  cloud.switches.add({ path, body: { success: true, data: stored }, times: 1 });
  save('Roast');
  await vi.waitFor(() => expect(favorites().savingAppFave).toBe(false));
  expect(favorites().favoriteCalculations).toEqual([stored]);

  cloud.switches.add({ path, status: 400, code: 'Full', message: 'No room', times: 1 });
  save('Stew');
  await vi.waitFor(() => expect(favorites().favoriteCalculationError).toBe('No room'));
  expect(favorites()).toMatchObject({ savingAppFave: false, favoriteCalculations: [stored] });

  const change = { name: 'Sunday Roast', model_number: 'TV12-1-HUB', data: { target_temp: 150 } };
  const calculationId = stored?.favorite_calculation_id ?? '';
  dispatch(actions.updateFavoriteCalculation({ calculationId, favoriteCalculationBody: change, index: 0 }));
  await vi.waitFor(() => expect(favorites().favoriteCalculations).toMatchObject([change]));
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(favorites().loadingFavoriteCalculations).toBe(false));
  expect(favorites().favoriteCalculations).toEqual([{ ...stored, ...change }]);

  const old = { success: true, data: [] };
  const asked = cloud.seen(path).length;
  const answerOld = cloud.switches.hold({ path, body: old });
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(cloud.seen(path)).toHaveLength(asked + 1));
  dispatch(actions.updateFavoriteCalculation({ calculationId, favoriteCalculationBody: change, index: 0 }));
  await vi.waitFor(() => expect(favorites().savingAppFave).toBe(false));
  answerOld();
  await vi.waitFor(() => expect(favorites().loadingFavoriteCalculations).toBe(false));
  expect(favorites().favoriteCalculations).toEqual([{ ...stored, ...change }]);

  cloud.switches.add({ path, status: 400, code: 'Busy', message: 'Not now', times: 1 });
  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().favoriteCalculationError).toBe('Not now'));
  expect(favorites()).toMatchObject({ deletingAppFave: false, favoriteCalculations: [change] });

  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().favoriteCalculations).toEqual([]));
  expect(favoritesOf(cloud).all()).toEqual([]);
  // Another phone has deleted it.
  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().deletingAppFave).toBe(false));
  expect(favorites().favoriteCalculationError).toBeNull();
});

test('a page of the liked recipes that comes late is not mixed into a newer list', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore<typeof slices>({
    families: [favoritesRootWorker],
    state: { Auth: { user: createSession() } },
  });
  const liked = () => getState().Favorite.likedRecipes.map(({ recipe_id }) => recipe_id);
  /** What the service answers next; a recipe that is gone leaves its like without one. */
  function answer(ids: string[], after?: string, until?: Promise<void>) {
    const likes = ids.map((recipe_id) => ({
      recipe_id,
      recipe: recipe_id === 'gone' ? null : { recipe_id },
    }));
    const data = { data: likes, paging: { cursors: { after }, has_more: !!after } };
    cloud.switches.add({ path: '/recipes/likes', body: { success: true, data }, until, times: 1 });
  }

  answer(['stew', 'soup'], '2');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['stew', 'soup']));

  const late = Promise.withResolvers<void>();
  answer(['pie'], undefined, late.promise);
  dispatch(actions.getLikedRecipes(false));
  await vi.waitFor(() => expect(cloud.seen('/recipes/likes')).toHaveLength(2));
  answer(['curry', 'stew'], '2');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'stew']));
  late.resolve();
  answer(['soup', 'gone', 'pie']);
  dispatch(actions.getLikedRecipes(false));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'stew', 'soup', 'pie']));
  expect(getState().Favorite).toMatchObject({ likedRecipesHasMore: false, loadingLikedRecipesMore: false });

  // As much of the list as is held comes anew, in pages. An empty one that leads to itself is the last, whatever the service says.
  answer(['curry', 'tea'], '2');
  answer(['stew'], '3');
  answer([], '3');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'tea', 'stew']));
  expect(getState().Favorite.likedRecipesHasMore).toBe(false);
});

test('the phone’s next person finds no favourites of the last one, nor what still came for them', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const signedIn = createSession();
  const { dispatch, getState } = startTestStore<typeof slices>({
    families: [favoritesRootWorker],
    state: { Auth: { user: signedIn } },
  });
  const path = '/users/favorite-calculations';
  const save = (name: string) =>
    dispatch(actions.postFavoriteCalculation({ name, model_number: 'TV11', data: {} }));
  const names = () => getState().Favorite.favoriteCalculations.map(({ name }) => name);
  save('Roast');
  await vi.waitFor(() => expect(names()).toEqual(['Roast']));

  const answerLate = cloud.switches.hold({ path });
  save('Stew');
  await vi.waitFor(() => expect(cloud.seen(path)).toHaveLength(2));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser({ ...signedIn, user_id: 'ben' }));
  expect(getState().Favorite).toMatchObject({ favoriteCalculations: [], savingAppFave: false });
  answerLate();
  await vi.waitFor(() => expect(favoritesOf(cloud).all()).toHaveLength(2));
  cloud.switches.add({ path, body: { success: true, data: [{ name: 'Soup' }] }, times: 1 });
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(names()).toEqual(['Soup']));
});

test('a cook that is saved again because only the answer was lost is there once', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore({
    families: [favoritesRootWorker],
    state: { Auth: { user: createSession() } },
  });
  async function save(target_temp: number) {
    const data = { target_temp, doneness: undefined, notes: null as never };
    dispatch(actions.postFavoriteCalculation({ name: 'Roast', model_number: 'TV12', data }));
    await vi.waitFor(() => expect(getState().Favorite.savingAppFave).toBe(false));
    return getState().Favorite.favoriteCalculationError === null;
  }
  const path = '/users/favorite-calculations';
  for (const [silence, temperature] of [
    ['lose', 140],
    ['drop', 150],
  ] as const) {
    cloud.switches.add({ path, silence, times: 1 });
    expect([await save(temperature), await save(temperature)]).toEqual([false, true]);
  }
  // Also where something else was saved in between.
  cloud.switches.add({ path, silence: 'lose', times: 1 });
  expect([await save(160), await save(170), await save(160)]).toEqual([false, true, true]);
  // A service that fails for a moment may have stored it or not: one press is enough.
  cloud.switches.add({ path, method: 'POST', silence: 'lose', status: 500, times: 1 });
  expect(await save(180)).toBe(true);
  cloud.switches.add({ path, method: 'POST', status: 500, times: 1 });
  expect(await save(190)).toBe(true);
  const kept = favoritesOf(cloud).all();
  expect(kept.map(({ data }) => data.target_temp)).toEqual([140, 150, 160, 170, 180, 190]);
  const withoutNotes = kept.map(({ data: { notes: _, ...data }, ...favorite }) => ({ ...favorite, data }));
  const listed = getState().Favorite.favoriteCalculations;
  expect(listed).toHaveLength(6);
  expect(listed).toEqual(expect.arrayContaining(withoutNotes));
});

test('a photo from the phone is stored before the favourite that shows it', async () => {
  const { cloud, createSession, addPerson } = await startSignedInCloud();
  config.MEDIA_ENDPOINT = `${cloud.url}/media`;
  const {
    dispatch,
    getState,
    actions: seen,
  } = startTestStore({
    families: [favoritesRootWorker, cameraSaga],
    state: { Auth: { user: createSession() } },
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

  // The photo takes longer than its owner stays.
  const before = cloud.seen('/photo-storage').length;
  const answerLate = cloud.switches.hold({ path: '/photo-storage', times: 1 });
  save();
  await vi.waitFor(() => expect(cloud.seen('/photo-storage')).toHaveLength(before + 1));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser(addPerson('ben@example.com').createSession()));
  answerLate();
  const uploads = () => seen.filter(cameraActionCreators.uploadPhotosSuccess.match);
  await vi.waitFor(() => expect(uploads()).toHaveLength(2));
  // What would follow the photo stands before this.
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(seen.at(-1)).toEqual(actions.getFavoriteCalculationsSuccess([])));
  expect(favoritesOf(cloud).all()).toHaveLength(1);
});
