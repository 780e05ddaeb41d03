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
import { untilAnswered } from '@/state/network/untilAnswered';
import { recipeActionCreators as recipes } from '@/state/recipe/actions';
import type { RootState } from '@/state/slices';
import { showFailure } from '@/ui/design/toast/showFailure';
import { modifyCachedRecipe, readCachedLikes } from './cachedRecipe';
import { countLikes, findLike } from './readLikes';

/** In ms. People who change their mind at once are asked for one request, or for none. */
const SECOND_THOUGHT_MS = 500;

type Press = ReturnType<typeof favorites.likeUnlikeRecipe>['payload'];

interface Likes {
  /** What the person wants of the recipes whose requests run. */
  wanted: Map<string, Press>;
  /** Numbers came, or were missing, while a request ran: nobody knows whether they hold its like. */
  mustCountAgain: boolean;
}

/** How many people like a recipe, wherever the number came from. */
function* findCount(recipeId: string) {
  const state: RootState = yield* select();
  const count = countLikes(state, recipeId);
  if (count === undefined || recipeId in state.Recipe.recipeLikes) return count;
  const { cache } = yield* call(() => import('@/cloud/graphql/client'));
  return countLikes(state, recipeId, readCachedLikes(cache, recipeId));
}

/** Shows the heart and its number wherever the recipe stands. */
function* showLike({ recipeId, like, localOnly }: Press) {
  const before = yield* findCount(recipeId);
  const state: RootState = yield* select();
  // Only a person who sees a full heart takes the like back.
  const step = Number(like) - Number(findLike(state, recipeId) ?? !like);
  const add = (likes: number) => Math.max(0, likes + step);
  if (before !== undefined) yield* put(recipes.updateRecipelikes({ recipeId, likes: add(before) }));
  yield* put(like ? favorites.addLikedRecipe(recipeId) : favorites.removeLikedRecipe(recipeId));
  if (localOnly) return;
  const { cache } = yield* call(() => import('@/cloud/graphql/client'));
  modifyCachedRecipe(cache, { recipeId, liked: like, count: (stored) => add(before ?? stored) });
}

function* tellRecipesService({ recipeId, like }: Press) {
  yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: like ? 'postRecipeUserLiked' : 'deleteRecipeUserLiked',
    functionParams: [recipeId],
  });
}

function* tellGraphql({ recipeId, like }: Press) {
  const [{ graphqlClient }, { UpdateRecipeLikeDocument }] = yield* call(() =>
    Promise.all([import('@/cloud/graphql/client'), import('@/cloud/graphql/documents/homeFeed')]),
  );
  yield* call(() =>
    graphqlClient.mutate({
      mutation: UpdateRecipeLikeDocument,
      variables: { recipe_id: recipeId, liked: like },
      // The person may want something else by the time of the answer, and the cache shows that.
      fetchPolicy: 'no-cache',
    }),
  );
}

/** Tells the cloud what the person wants in the end, one request at a time. */
function* storeLike({ wanted }: Likes, recipeId: string, before: boolean) {
  const userId = yield* select(userIdSelector);
  const isSamePerson = function* () {
    return (yield* select(userIdSelector)) === userId;
  };
  let stored = before;
  try {
    for (
      let press = wanted.get(recipeId);
      press && press.like !== stored && (yield* isSamePerson());
      press = wanted.get(recipeId)
    ) {
      if (press.byGraphql) {
        yield* delay(SECOND_THOUGHT_MS);
        if (press !== wanted.get(recipeId)) continue;
      }
      yield* press.byGraphql ? tellGraphql(press) : tellRecipesService(press);
      stored = press.like;
    }
    // Its list learns of new ones only from the service.
    const listed = yield* select(likesRecipesSelector);
    if (
      stored &&
      !before &&
      !listed.some(({ recipe_id }) => recipe_id === recipeId) &&
      (yield* isSamePerson())
    )
      yield* put(favorites.getLikedRecipes(true));
  } catch (error) {
    workerLog.error('errorMsg:', getPromiseError(error).message || null);
    const isShown = wanted.get(recipeId)?.like === stored;
    if (!isShown && (yield* isSamePerson())) {
      yield* showLike({ recipeId, like: stored });
      showFailure('likeNotChanged');
      // The recipe has left the list of those that the person likes.
      if (stored) yield* put(favorites.getLikedRecipes(true));
    }
  } finally {
    wanted.delete(recipeId);
  }
}

function* likeUnlikeRecipe(
  likes: Likes,
  { payload: press }: ReturnType<typeof favorites.likeUnlikeRecipe>,
): SagaGenerator<void> {
  const { recipeId, like, localOnly } = press;
  const state: RootState = yield* select();
  const before = findLike(state, recipeId) ?? !like;
  const isRunning = likes.wanted.has(recipeId);
  if (!localOnly) {
    likes.wanted.set(recipeId, press);
    if (state.Recipe.loadingRecipes || countLikes(state, recipeId) === undefined) likes.mustCountAgain = true;
  }
  if (like) yield* put(appRatingActionCreators.setCoreTaskAccomplished(AppRatingCoreTaskEnum.SavedRecipe));
  logEvent('recipe.liked', { like, recipe_id: recipeId });
  yield* showLike(press);
  if (localOnly || isRunning) return;

  yield* storeLike(likes, recipeId, before);
  if (likes.mustCountAgain && likes.wanted.size === 0) {
    likes.mustCountAgain = false;
    yield* put(recipes.getRecipeLikes());
  }
}

export const convertRecipesLikesToLegacy = (list: readonly { recipe_id?: string; total_likes?: number }[]) =>
  Object.fromEntries(
    list.flatMap(({ recipe_id: id, total_likes }) => (id ? [[id, total_likes || 0] as const] : [])),
  );

/**
 * Asks for a list until it is there: an empty heart would tell people that their like is gone. Gives nothing when they have left.
 */
function* askForList<Item>(ask: () => SagaGenerator<readonly Item[] | object>) {
  const userId = yield* select(userIdSelector);
  const isWanted = () => isStillSignedIn(userId);
  const list = yield* untilAnswered(
    function* () {
      const answer = yield* ask();
      if (!Array.isArray(answer)) throw new Error('The answer holds no list');
      return answer as readonly Item[];
    },
    { isWanted, onFailure: (error) => workerLog.error('Likes are not known yet:', error) },
  );
  // The next person has likes of their own.
  return (yield* isWanted()) ? list : undefined;
}

function* getRecipeLikes(likes: Likes): SagaGenerator<void> {
  const list = yield* askForList(() =>
    fetchApi({ ...RECIPES_SERVICE, functionName: 'getRecipes', functionParams: [true] }),
  );
  if (!list) {
    yield* put(recipes.getRecipeLikesFailed(Errors.RequestCanceled.promiseError));
    return;
  }
  yield* put(recipes.getRecipeLikesSuccess(convertRecipesLikesToLegacy(list)));
  if (likes.wanted.size > 0) likes.mustCountAgain = true;
}

function* getLikedRecipesMap({ wanted }: Likes): SagaGenerator<void> {
  if (!(yield* select(userIdSelector))) {
    yield* put(favorites.getLikedRecipesMapFailed(Errors.Auth.UserNotFound.message));
    return;
  }
  const list = yield* askForList(() =>
    fetchApi({
      ...RECIPES_SERVICE,
      functionName: 'getUserRecipesLiked',
      functionParams: [false, undefined, undefined, true],
    }),
  );
  if (!list) return;
  const pressed = [...wanted].map(([id, { like }]) => [id, like] as const);
  const liked = list.flatMap(({ recipe_id: id }) => (id ? [[id, true] as const] : []));
  yield* put(favorites.getLikedRecipesMapSuccess(Object.fromEntries([...liked, ...pressed])));
}

/** Keeps which recipes the person likes: on the phone at once, in the cloud as soon as it answers. */
export function* likesSaga() {
  const likes: Likes = { wanted: new Map(), mustCountAgain: false };
  yield* takeEvery([auth.signOutUserSuccess, auth.deleteUserSuccess], () => {
    // What still runs is the last person's, and mustn't hold up or colour the next one's hearts.
    likes.wanted = new Map();
  });
  yield* takeEvery(favorites.likeUnlikeRecipe, likeUnlikeRecipe, likes);
  yield* takeLatest(recipes.getRecipeLikes, getRecipeLikes, likes);
  yield* takeLatest(favorites.getLikedRecipesMap, getLikedRecipesMap, likes);
}
