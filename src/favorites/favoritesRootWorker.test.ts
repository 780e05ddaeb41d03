import { expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { cameraSaga } from '@/social/photos/cameraSaga';
import { authActionCreators } from '@/state/auth/actions';
import { cameraActionCreators } from '@/state/camera/actions';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import type { slices } from '@/state/slices';
import { mockPhotoDrawing } from '@/testing/mockPhotoDrawing';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { favoritesOf } from '../../simulator/services/userActivity';
import { favoritesRootWorker } from './favoritesRootWorker';

mockPhotoDrawing();

test('a favourite is stored in the account until it is deleted, and a refusal shows its reason', async () => {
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
  // The list already contains the favourite when the response to saving it arrives. It must not be added twice.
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
  const requestCount = cloud.getRequests(path).length;
  const releaseOldResponse = cloud.switches.hold({ path, body: old });
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(cloud.getRequests(path)).toHaveLength(requestCount + 1));
  dispatch(actions.updateFavoriteCalculation({ calculationId, favoriteCalculationBody: change, index: 0 }));
  await vi.waitFor(() => expect(favorites().savingAppFave).toBe(false));
  releaseOldResponse();
  await vi.waitFor(() => expect(favorites().loadingFavoriteCalculations).toBe(false));
  expect(favorites().favoriteCalculations).toEqual([{ ...stored, ...change }]);

  cloud.switches.add({ path, status: 400, code: 'Busy', message: 'Not now', times: 1 });
  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().favoriteCalculationError).toBe('Not now'));
  expect(favorites()).toMatchObject({ deletingAppFave: false, favoriteCalculations: [change] });

  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().favoriteCalculations).toEqual([]));
  expect(favoritesOf(cloud).all()).toEqual([]);
  // Delete it again, as if another phone had deleted it first.
  dispatch(actions.deleteFavoriteCalculation({ calculationId }));
  await vi.waitFor(() => expect(favorites().deletingAppFave).toBe(false));
  expect(favorites().favoriteCalculationError).toBeNull();
});

test('a late page of liked recipes isn’t added to a newer list', async () => {
  const { cloud, createSession } = await startSignedInCloud();
  const { dispatch, getState } = startTestStore<typeof slices>({
    families: [favoritesRootWorker],
    state: { Auth: { user: createSession() } },
  });
  const liked = () => getState().Favorite.likedRecipes.map(({ recipe_id }) => recipe_id);
  /** Sets the next response of the service. The like of a deleted recipe has no recipe. */
  function serveLikedRecipes(ids: string[], after?: string, until?: Promise<void>) {
    const likes = ids.map((recipe_id) => ({
      recipe_id,
      recipe: recipe_id === 'gone' ? null : { recipe_id },
    }));
    const data = { data: likes, paging: { cursors: { after }, has_more: !!after } };
    cloud.switches.add({ path: '/recipes/likes', body: { success: true, data }, until, times: 1 });
  }

  serveLikedRecipes(['stew', 'soup'], '2');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['stew', 'soup']));

  const delay = Promise.withResolvers<void>();
  serveLikedRecipes(['pie'], undefined, delay.promise);
  dispatch(actions.getLikedRecipes(false));
  await vi.waitFor(() => expect(cloud.getRequests('/recipes/likes')).toHaveLength(2));
  serveLikedRecipes(['curry', 'stew'], '2');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'stew']));
  delay.resolve();
  serveLikedRecipes(['soup', 'gone', 'pie']);
  dispatch(actions.getLikedRecipes(false));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'stew', 'soup', 'pie']));
  expect(getState().Favorite).toMatchObject({ likedRecipesHasMore: false, loadingLikedRecipesMore: false });

  // A reload requests as many recipes as the list has, page by page. An empty page ends the list if its next cursor is
  // its own, even if `has_more` is true.
  serveLikedRecipes(['curry', 'tea'], '2');
  serveLikedRecipes(['stew'], '3');
  serveLikedRecipes([], '3');
  dispatch(actions.getLikedRecipes(true));
  await vi.waitFor(() => expect(liked()).toEqual(['curry', 'tea', 'stew']));
  expect(getState().Favorite.likedRecipesHasMore).toBe(false);
});

test('the next user of the phone sees no favourites of the last one, even if they arrive late', async () => {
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

  const releaseResponse = cloud.switches.hold({ path });
  save('Stew');
  await vi.waitFor(() => expect(cloud.getRequests(path)).toHaveLength(2));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser({ ...signedIn, user_id: 'ben' }));
  expect(getState().Favorite).toMatchObject({ favoriteCalculations: [], savingAppFave: false });
  releaseResponse();
  await vi.waitFor(() => expect(favoritesOf(cloud).all()).toHaveLength(2));
  cloud.switches.add({ path, body: { success: true, data: [{ name: 'Soup' }] }, times: 1 });
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(names()).toEqual(['Soup']));
});

test('a favourite that is saved again after a lost response exists only once', async () => {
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
  // Lose the response, and save another favourite before the next attempt.
  cloud.switches.add({ path, silence: 'lose', times: 1 });
  expect([await save(160), await save(170), await save(160)]).toEqual([false, true, true]);
  // After a server error, the favourite may be stored or not. The app retries automatically in both cases.
  cloud.switches.add({ path, method: 'POST', silence: 'lose', status: 500, times: 1 });
  expect(await save(180)).toBe(true);
  cloud.switches.add({ path, method: 'POST', status: 500, times: 1 });
  expect(await save(190)).toBe(true);
  const savedFavorites = favoritesOf(cloud).all();
  expect(savedFavorites.map(({ data }) => data.target_temp)).toEqual([140, 150, 160, 170, 180, 190]);
  const withoutNotes = savedFavorites.map(({ data: { notes: _, ...data }, ...favorite }) => ({
    ...favorite,
    data,
  }));
  const listed = getState().Favorite.favoriteCalculations;
  expect(listed).toHaveLength(6);
  expect(listed).toEqual(expect.arrayContaining(withoutNotes));
});

test('a photo from the phone is uploaded before the favourite that uses it', async () => {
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

  // Sign the user out while the photo is uploading.
  const before = cloud.getRequests('/photo-storage').length;
  const releaseUpload = cloud.switches.hold({ path: '/photo-storage', times: 1 });
  save();
  await vi.waitFor(() => expect(cloud.getRequests('/photo-storage')).toHaveLength(before + 1));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser(addPerson('ben@example.com').createSession()));
  releaseUpload();
  const uploads = () => seen.filter(cameraActionCreators.uploadPhotosSuccess.match);
  await vi.waitFor(() => expect(uploads()).toHaveLength(2));
  // Wait for the response to a later request. If the upload had saved a favourite, that would have happened before.
  dispatch(actions.getFavoriteCalculations());
  await vi.waitFor(() => expect(seen.at(-1)).toEqual(actions.getFavoriteCalculationsSuccess([])));
  expect(favoritesOf(cloud).all()).toHaveLength(1);
});
