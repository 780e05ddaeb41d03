/*
 * Runs the like sagas in a test store against a simulated cloud, and compares what the user sees
 * with what is requested and stored. Most tests get both from `openLikes`, press like or unlike,
 * and hold or refuse answers through `cloud.switches` to create a certain order of events. Checks
 * directly after a press prove that the change is shown without waiting for the cloud;
 * `vi.waitFor` covers what follows later. The GraphQL cache and the toasts come from imported
 * modules, not from `openLikes`, so their content can outlast a test.
 */
import { expect, test, vi } from 'vitest';
import { cache } from '@/cloud/graphql/client';
import { favoritesRootWorker } from '@/favorites/favoritesRootWorker';
import { authActionCreators } from '@/state/auth/actions';
import { favoriteActionCreators as favorites } from '@/state/favorite/actions';
import { networkActionCreators } from '@/state/network/actions';
import { recipeActionCreators as recipes } from '@/state/recipe/actions';
import type { slices } from '@/state/slices';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { toasts } from '@/ui/design/toast/toasts';
import { changeLike, isLiked } from '../../../simulator/services/recipes';
import { likesSaga } from './likesSaga';
import { countLikes } from './readLikes';

const recipeId = 'beef-stew';
const path = `/recipes/recipes/${recipeId}/likes`;

async function openLikes() {
  const { cloud, user, createSession, addPerson } = await startSignedInCloud();
  // Two other users like the recipe, so its count is 2 without the user's like and 3 with it.
  for (const fan of ['ben', 'cleo']) changeLike(cloud, fan, recipeId, true);
  const { dispatch, getState } = startTestStore<typeof slices>({
    families: [likesSaga, favoritesRootWorker],
    state: { Auth: { user: createSession() } },
  });
  return {
    cloud,
    user,
    addPerson,
    dispatch,
    getState,
    press: (like: boolean) => dispatch(favorites.likeUnlikeRecipe({ recipeId, like })),
    isStored: () => isLiked(cloud, user.user_id, recipeId),
    // HTTP methods in the order of the requests: POST stores a like, DELETE removes it.
    requests: () => cloud.getRequests(path).map(({ method }) => method),
    // Returns whether the recipe is shown as liked, and its count in the store, which is undefined
    // until the counts have loaded.
    read: () => {
      const { Favorite, Recipe } = getState();
      return [Boolean(Favorite.likedRecipesMap[recipeId]), Recipe.recipeLikes[recipeId]];
    },
  };
}

test('a like is shown at once, and after several quick presses only the last one counts', async () => {
  const { cloud, dispatch, press, read, requests, isStored } = await openLikes();
  dispatch(recipes.getRecipeLikes());
  await vi.waitFor(() => expect(read()).toEqual([false, 2]));
  const stored = { __typename: 'Recipe', recipe_id: recipeId, total_likes: 2, liked: false };
  // The key must equal the one that `cache.identify` builds in `modifyCachedRecipe`, or the like
  // wouldn't reach this entry. Restoring also replaces earlier content, so the entry is the only
  // one.
  cache.restore({ [`Recipe:{"recipe_id":"${recipeId}"}`]: stored });

  // Keeps the first request unanswered until `answer` is called, so that the next three presses
  // arrive while it is running.
  const answer = cloud.switches.hold({ path });
  press(true);
  expect(read()).toEqual([true, 3]);
  await vi.waitFor(() =>
    expect(Object.values(cache.extract())[0]).toMatchObject({ total_likes: 3, liked: true }),
  );
  // These presses only replace the latest choice. When the POST is answered, the saga compares the
  // stored like (true) with that choice (false) and sends a single DELETE. The count goes from 3
  // to 2, 3 and 2.
  press(false);
  press(true);
  press(false);
  expect(read()).toEqual([false, 2]);
  answer();
  await vi.waitFor(() => expect(requests()).toEqual(['POST', 'DELETE']));
  await vi.waitFor(() => expect(isStored()).toBe(false));
  expect(read()).toEqual([false, 2]);
});

test('a recipe that is liked again returns to the favourites', async () => {
  const { dispatch, getState, press, isStored } = await openLikes();
  const list = () => getState().Favorite.likedRecipes.map(({ recipe_id }) => recipe_id);
  dispatch(favorites.getLikedRecipes(true));
  press(true);
  await vi.waitFor(() => expect(list()).toEqual([recipeId]));
  press(false);
  await vi.waitFor(() => expect(isStored()).toBe(false));
  expect(list()).toEqual([]);
  press(true);
  // Liking adds no entry to this list by itself. The saga loads the list again because the newly
  // liked recipe is missing from it.
  await vi.waitFor(() => expect(list()).toEqual([recipeId]));
});

test('a refused like is undone, and a like before the counts have loaded doesn’t change them', async () => {
  const { cloud, dispatch, getState, press, read, requests } = await openLikes();
  const listed = () => getState().Favorite.likedRecipes.map(({ recipe_id }) => recipe_id);
  press(true);
  expect(read()).toEqual([true, undefined]);
  // Nothing here requests the counts. The saga does so after the like was sent, because they were
  // missing at the time of the press.
  await vi.waitFor(() => expect(read()).toEqual([true, 3]));
  dispatch(favorites.getLikedRecipes(true));
  await vi.waitFor(() => expect(listed()).toEqual([recipeId]));

  // Refuses only the next request. The unlike is shown first, then the saga returns to the last
  // stored choice: the count goes from 3 to 2 and back to 3, and the list is loaded again.
  cloud.switches.add({ path, status: 400, times: 1 });
  press(false);
  expect([read(), listed()]).toEqual([[false, 2], []]);
  expect(toasts.getShown()).toBeUndefined();
  await vi.waitFor(() => expect(requests()).toEqual(['POST', 'DELETE']));
  await vi.waitFor(() => expect(read()).toEqual([true, 3]));
  await vi.waitFor(() => expect(listed()).toEqual([recipeId]));
  expect(toasts.getShown()?.text1).toBe("Couldn't update your like");

  // Empties the map, so that the like can only come back from the service, which still has it.
  dispatch(favorites.getLikedRecipesMapSuccess({}));
  dispatch(favorites.getLikedRecipesMap());
  await vi.waitFor(() => expect(read()).toEqual([true, 3]));
});

test('story likes are sent in parallel, undone if refused, and not sent if the user undoes them', async () => {
  const { cloud, dispatch, getState, isStored } = await openLikes();
  const [stew, steak] = [recipeId, 'ribeye-steak'];
  const stored = (id: string, total_likes: number) => ({
    [`Recipe:{"recipe_id":"${id}"}`]: { __typename: 'Recipe', recipe_id: id, total_likes, liked: false },
  });
  cache.restore({ ...stored(stew, 2), ...stored(steak, 7) });
  const press = (id: string, like: boolean) =>
    dispatch(favorites.likeUnlikeRecipe({ recipeId: id, like, byGraphql: true }));
  const shown = () => Object.values(cache.extract()).map((recipe) => [recipe?.liked, recipe?.total_likes]);
  const mutations = () => cloud.getRequests('/graphql').map(({ body }) => JSON.parse(String(body)).variables);

  press(stew, true);
  press(steak, true);
  // Until the counts of all recipes have loaded, the count in the story is used.
  await vi.waitFor(() =>
    expect(shown()).toEqual([
      [true, 3],
      [true, 8],
    ]),
  );
  expect(getState().Favorite.likedRecipesMap).toEqual({ [stew]: true, [steak]: true });
  // Each recipe has its own entry in the saga's latest choices, so neither like waits for the
  // other's request.
  await vi.waitFor(() => expect(mutations()).toHaveLength(2));
  await vi.waitFor(() => expect(isStored()).toBe(true));

  await vi.waitFor(() => expect(getState().Recipe.recipeLikes[stew]).toBe(3));
  // GraphQL reports a refusal in the body, here with status 200. The saga must undo the like
  // although the HTTP request itself succeeded.
  cloud.switches.add({ path: '/graphql', status: 200, body: { errors: [{ message: 'No' }] }, times: 1 });
  press(stew, false);
  await vi.waitFor(() => expect(shown()[0]).toEqual([false, 2]));
  await vi.waitFor(() => expect(shown()[0]).toEqual([true, 3]));
  expect(getState().Recipe.recipeLikes[stew]).toBe(3);

  const before = mutations().length;
  // The second press returns the steak to its stored state, so nothing is sent for it. Only the
  // unlike of the stew is left to send.
  press(steak, false);
  press(steak, true);
  press(stew, false);
  await vi.waitFor(() => expect(isStored()).toBe(false));
  expect(mutations().slice(before)).toEqual([{ recipe_id: stew, liked: false }]);
});

test('a pending like of the last user neither delays nor changes the next user’s likes', async () => {
  const { cloud, dispatch, press, requests, read, addPerson } = await openLikes();
  // An earlier test may have left a toast, which would spoil the last check.
  toasts.hide();
  const releaseFailure = cloud.switches.hold({ path, status: 400 });
  press(true);
  await vi.waitFor(() => expect(requests()).toEqual(['POST']));
  // Signing out gives the saga a new map of latest choices. The next user's press therefore
  // doesn't count as a change to the running request, and that request can only delete its entry
  // in the old map.
  dispatch(authActionCreators.signOutUserSuccess());
  const ben = addPerson('ben@example.com');
  dispatch(authActionCreators.setUser(ben.createSession()));
  expect(read()[0]).toBe(false);
  press(true);
  await vi.waitFor(() => expect(isLiked(cloud, ben.user.user_id, recipeId)).toBe(true));
  releaseFailure();
  // A further round trip to the same server gives the released failure time to arrive. Without it,
  // the check could pass before the failure had any chance to undo the like or show a toast.
  await fetch(`${cloud.url}/help`);
  expect([read()[0], toasts.getShown()]).toEqual([true, undefined]);
});

test('the next user doesn’t see the last user’s liked recipes', async () => {
  const { cloud, dispatch, getState } = await openLikes();
  const body = { success: true, data: [{ recipe_id: recipeId }] };
  const releaseResponse = cloud.switches.hold({ path: '/recipes/likes', body });
  dispatch(favorites.getLikedRecipesMap());
  await vi.waitFor(() => expect(cloud.getRequests('/recipes/likes')).toHaveLength(1));
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser({ user_id: 'ben' }));
  // The list arrives when another user is signed in. The saga compares the user before and after
  // the request, and drops it.
  releaseResponse();
  await fetch(`${cloud.url}/help`);
  expect(getState().Favorite.likedRecipesMap).toEqual({});
});

test('likes are requested again if the service didn’t respond when the app started', async () => {
  const { cloud, user, dispatch, read } = await openLikes();
  changeLike(cloud, user.user_id, recipeId, true);
  // Two failures, one for each of the two lists requested below.
  cloud.switches.add({ path: '/recipes', status: 503, times: 2 });
  dispatch(favorites.getLikedRecipesMap());
  dispatch(recipes.getRecipeLikes());
  await vi.waitFor(() => expect(cloud.getRequests('/recipes')).toHaveLength(2));
  const reportNetwork = (isInternetReachable: boolean) =>
    dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
  // Reports a lost and restored connection on each attempt, so that the test doesn't depend on
  // whether the first report comes before the failures have been handled.
  await vi.waitFor(() => {
    reportNetwork(false);
    reportNetwork(true);
    expect(read()).toEqual([true, 3]);
  });
});

test('without a signed-in user, liked recipes don’t stay in the loading state', async () => {
  // The store starts without a user, so the saga fails the request before any call to the cloud,
  // and the result can be checked at once.
  const { dispatch, getState } = startTestStore({ families: [likesSaga] });
  dispatch(favorites.getLikedRecipesMap());
  expect(getState().Favorite).toMatchObject({ loadingLikedRecipesMap: false, error: expect.any(String) });
});

test('if the list of counts lacks a recipe, a like is added to the recipe’s own count', async () => {
  const { dispatch, getState, press } = await openLikes();
  // The counts have loaded but lack this recipe. The saga then starts from the cached 318 and
  // writes 319 to both the store and the cache.
  dispatch(recipes.getRecipeLikesSuccess({ other: 5 }));
  cache.restore({
    [`Recipe:{"recipe_id":"${recipeId}"}`]: {
      __typename: 'Recipe',
      recipe_id: recipeId,
      total_likes: 318,
      liked: false,
    },
  });
  expect(countLikes(getState(), recipeId, 318)).toBe(318);
  press(true);
  await vi.waitFor(() => expect(getState().Recipe.recipeLikes[recipeId]).toBe(319));
  expect(Object.values(cache.extract())[0]).toMatchObject({ total_likes: 319 });
});
