import { call, delay, put, type SagaGenerator, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { logEvent } from '@/platform/analytics';
import { AppRatingCoreTaskEnum, appRatingActionCreators } from '@/state/appRating/actions';
import { authActionCreators as auth } from '@/state/auth/actions';
import { userIdSelector } from '@/state/auth/selectors';
import { favoriteActionCreators as favorites } from '@/state/favorite/actions';
import { likesRecipesSelector } from '@/state/favorite/selectors';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { recipeActionCreators as recipes } from '@/state/recipe/actions';
import type { RootState } from '@/state/slices';
import { showFailure } from '@/ui/design/toast/showFailure';
import { modifyCachedRecipe, readCachedLikes } from './cachedRecipe';
import { countLikes, isRecipeLiked } from './readLikes';

/**
 * Delay before a like in a story or in the feed is sent. If the user changes the like within this time, only one
 * request is sent, or none.
 */
const LIKE_DEBOUNCE_MS = 500;

type Press = ReturnType<typeof favorites.likeUnlikeRecipe>['payload'];

interface Likes {
  /** The user's latest choice for each recipe whose request is running. */
  latestChoices: Map<string, Press>;
  /**
   * Whether the counts were loading or missing while a like was sent. They must be loaded again, because they may or
   * may not include that like.
   */
  mustCountAgain: boolean;
}

/** Returns the number of users who like a recipe, from the store or from the GraphQL cache. */
function* findLikeCount(recipeId: string) {
  const state: RootState = yield* select();
  const count = countLikes(state, recipeId);
  if (count === undefined || recipeId in state.Recipe.recipeLikes) return count;
  const { cache } = yield* call(() => import('@/cloud/graphql/client'));
  return countLikes(state, recipeId, readCachedLikes(cache, recipeId));
}

/** Shows a like and the new count wherever the recipe appears. */
function* showLike({ recipeId, like, localOnly }: Press) {
  const before = yield* findLikeCount(recipeId);
  const state: RootState = yield* select();
  // If the previous state is unknown, assume the opposite: the user can only unlike a recipe that is shown as liked.
  const step = Number(like) - Number(isRecipeLiked(state, recipeId) ?? !like);
  const add = (likes: number) => Math.max(0, likes + step);
  if (before !== undefined) yield* put(recipes.updateRecipelikes({ recipeId, likes: add(before) }));
  yield* put(like ? favorites.addLikedRecipe(recipeId) : favorites.removeLikedRecipe(recipeId));
  if (localOnly) return;
  const { cache } = yield* call(() => import('@/cloud/graphql/client'));
  modifyCachedRecipe(cache, { recipeId, liked: like, count: (stored) => add(before ?? stored) });
}

function* sendLikeToRecipesService({ recipeId, like }: Press) {
  yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: like ? 'postRecipeUserLiked' : 'deleteRecipeUserLiked',
    functionParams: [recipeId],
  });
}

function* sendLikeToGraphql({ recipeId, like }: Press) {
  const [{ graphqlClient }, { UpdateRecipeLikeDocument }] = yield* call(() =>
    Promise.all([import('@/cloud/graphql/client'), import('@/cloud/graphql/documents/homeFeed')]),
  );
  yield* call(() =>
    graphqlClient.mutate({
      mutation: UpdateRecipeLikeDocument,
      variables: { recipe_id: recipeId, liked: like },
      // Keep the response out of the cache. It may be older than the user's latest choice, which the cache already
      // contains.
      fetchPolicy: 'no-cache',
    }),
  );
}

/** Sends the user's latest choice to the cloud, one request at a time. */
function* storeLike({ latestChoices }: Likes, recipeId: string, before: boolean) {
  const userId = yield* select(userIdSelector);
  const isSameUser = function* () {
    return (yield* select(userIdSelector)) === userId;
  };
  let stored = before;
  try {
    for (
      let press = latestChoices.get(recipeId);
      press && press.like !== stored && (yield* isSameUser());
      press = latestChoices.get(recipeId)
    ) {
      if (press.byGraphql) {
        yield* delay(LIKE_DEBOUNCE_MS);
        if (press !== latestChoices.get(recipeId)) continue;
      }
      yield* press.byGraphql ? sendLikeToGraphql(press) : sendLikeToRecipesService(press);
      stored = press.like;
    }
    // Reload the list of liked recipes if the newly liked recipe isn't in it yet.
    const listed = yield* select(likesRecipesSelector);
    if (stored && !before && !listed.some(({ recipe_id }) => recipe_id === recipeId) && (yield* isSameUser()))
      yield* put(favorites.getLikedRecipes(true));
  } catch (error) {
    workerLog.error('errorMsg:', getPromiseError(error).message || null);
    const isShown = latestChoices.get(recipeId)?.like === stored;
    if (!isShown && (yield* isSameUser())) {
      yield* showLike({ recipeId, like: stored });
      showFailure('likeNotChanged');
      // Reload the list of liked recipes, because the recipe was already removed from it.
      if (stored) yield* put(favorites.getLikedRecipes(true));
    }
  } finally {
    latestChoices.delete(recipeId);
  }
}

function* likeUnlikeRecipe(
  likes: Likes,
  { payload: press }: ReturnType<typeof favorites.likeUnlikeRecipe>,
): SagaGenerator<void> {
  const { recipeId, like, localOnly } = press;
  const state: RootState = yield* select();
  const before = isRecipeLiked(state, recipeId) ?? !like;
  const isRunning = likes.latestChoices.has(recipeId);
  if (!localOnly) {
    likes.latestChoices.set(recipeId, press);
    if (state.Recipe.loadingRecipes || countLikes(state, recipeId) === undefined) likes.mustCountAgain = true;
  }
  if (like) yield* put(appRatingActionCreators.setCoreTaskAccomplished(AppRatingCoreTaskEnum.SavedRecipe));
  logEvent('recipe.liked', { like, recipe_id: recipeId });
  yield* showLike(press);
  if (localOnly || isRunning) return;

  yield* storeLike(likes, recipeId, before);
  if (likes.mustCountAgain && likes.latestChoices.size === 0) {
    likes.mustCountAgain = false;
    yield* put(recipes.getRecipeLikes());
  }
}

export const convertRecipesLikesToLegacy = (list: readonly { recipe_id?: string; total_likes?: number }[]) =>
  Object.fromEntries(
    list.flatMap(({ recipe_id: id, total_likes }) => (id ? [[id, total_likes || 0] as const] : [])),
  );

/**
 * Requests a list until the service responds. Without the list, recipes would look as if the user's likes were lost.
 * Returns undefined if the user has signed out.
 */
function* fetchListWithRetry<Item>(request: () => SagaGenerator<readonly Item[] | object>) {
  const userId = yield* select(userIdSelector);
  const isStillNeeded = () => isStillSignedIn(userId);
  const list = yield* retryUntilSuccess(
    function* () {
      const answer = yield* request();
      if (!Array.isArray(answer)) throw new Error('The answer holds no list');
      return answer as readonly Item[];
    },
    { isStillNeeded, onFailure: (error) => workerLog.error('Likes are not known yet:', error) },
  );
  // Ignore the list if another user has signed in meanwhile.
  return (yield* isStillNeeded()) ? list : undefined;
}

function* getRecipeLikes(likes: Likes): SagaGenerator<void> {
  const list = yield* fetchListWithRetry(() =>
    fetchApi({ ...RECIPES_SERVICE, functionName: 'getRecipes', functionParams: [true] }),
  );
  if (!list) {
    yield* put(recipes.getRecipeLikesFailed(Errors.RequestCanceled.promiseError));
    return;
  }
  yield* put(recipes.getRecipeLikesSuccess(convertRecipesLikesToLegacy(list)));
  if (likes.latestChoices.size > 0) likes.mustCountAgain = true;
}

function* getLikedRecipesMap({ latestChoices }: Likes): SagaGenerator<void> {
  if (!(yield* select(userIdSelector))) {
    yield* put(favorites.getLikedRecipesMapFailed(Errors.Auth.UserNotFound.message));
    return;
  }
  const list = yield* fetchListWithRetry(() =>
    fetchApi({
      ...RECIPES_SERVICE,
      functionName: 'getUserRecipesLiked',
      functionParams: [false, undefined, undefined, true],
    }),
  );
  if (!list) return;
  const pressed = [...latestChoices].map(([id, { like }]) => [id, like] as const);
  const liked = list.flatMap(({ recipe_id: id }) => (id ? [[id, true] as const] : []));
  yield* put(favorites.getLikedRecipesMapSuccess(Object.fromEntries([...liked, ...pressed])));
}

/** Handles the user's likes: shows them at once and stores them in the cloud. */
export function* likesSaga() {
  const likes: Likes = { latestChoices: new Map(), mustCountAgain: false };
  yield* takeEvery([auth.signOutUserSuccess, auth.deleteUserSuccess], () => {
    // Forget the previous user's running requests. They must not delay or change the next user's likes.
    likes.latestChoices = new Map();
  });
  yield* takeEvery(favorites.likeUnlikeRecipe, likeUnlikeRecipe, likes);
  yield* takeLatest(recipes.getRecipeLikes, getRecipeLikes, likes);
  yield* takeLatest(favorites.getLikedRecipesMap, getLikedRecipesMap, likes);
}
