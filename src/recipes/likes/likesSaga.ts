import { call, put, type SagaGenerator, select, takeEvery, takeLatest } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RecipesApi } from '@/cloud/rest/recipes';
import { logEvent } from '@/platform/analytics';
import { AppRatingCoreTaskEnum, appRatingActionCreators } from '@/state/appRating/actions';
import { tokenSelector, userIdSelector } from '@/state/auth/selectors';
import { favoriteActionCreators as favorites } from '@/state/favorite/actions';
import { recipeActionCreators as recipes } from '@/state/recipe/actions';
import type { RootState } from '@/state/slices';
import { modifyCachedRecipe } from './cachedRecipe';

const service = { service: RecipesApi, prismaService: 'recipes' } as const;

interface Likes {
  /** What the person wants of the recipes whose requests run. */
  wanted: Map<string, boolean>;
  /** Numbers came, or were missing, while a request ran: nobody knows whether they hold its like. */
  mustCountAgain: boolean;
}

const isLiked = (state: RootState, recipeId: string) => Boolean(state.Favorite.likedRecipesMap[recipeId]);

/** How many people like a recipe; nothing before the numbers are there. */
function countLikes({ Recipe: { recipeLikes } }: RootState, recipeId: string): number | undefined {
  return recipeLikes[recipeId] ?? (Object.keys(recipeLikes).length > 0 ? 0 : undefined);
}

/** Shows the heart and its number on every card of the recipe. Gives the new number, where it is known. */
function* showLike(recipeId: string, like: boolean) {
  const state: RootState = yield* select();
  const before = countLikes(state, recipeId);
  const step = Number(like) - Number(isLiked(state, recipeId));
  const likes = before === undefined ? undefined : Math.max(0, before + step);
  if (likes !== undefined) yield* put(recipes.updateRecipelikes({ recipeId, likes }));
  yield* put(like ? favorites.addLikedRecipe(recipeId) : favorites.removeLikedRecipe(recipeId));
  return likes;
}

function* showLikeEverywhere(recipeId: string, liked: boolean) {
  const totalLikes = yield* showLike(recipeId, liked);
  const { cache } = yield* call(() => import('@/cloud/graphql/client'));
  modifyCachedRecipe(cache, { recipeId, totalLikes, liked });
}

/** Tells the service what the person wants in the end, one request at a time. */
function* storeLike({ wanted }: Likes, recipeId: string, before: boolean) {
  const userId = yield* select(userIdSelector);
  let stored = before;
  try {
    for (
      let like = wanted.get(recipeId);
      like !== undefined && like !== stored;
      like = wanted.get(recipeId)
    ) {
      yield* fetchApi({
        ...service,
        functionName: like ? 'postRecipeUserLiked' : 'deleteRecipeUserLiked',
        functionParams: [recipeId],
        serviceParams: { accessToken: yield* select(tokenSelector) },
      });
      stored = like;
    }
  } catch (error) {
    workerLog.error('errorMsg:', getPromiseError(error).message || null);
    const isSamePerson = (yield* select(userIdSelector)) === userId;
    if (isSamePerson && wanted.get(recipeId) !== stored) yield* showLikeEverywhere(recipeId, stored);
  } finally {
    wanted.delete(recipeId);
  }
}

function* likeUnlikeRecipe(
  likes: Likes,
  { payload: { recipeId, like, localOnly = false } }: ReturnType<typeof favorites.likeUnlikeRecipe>,
): SagaGenerator<void> {
  const state: RootState = yield* select();
  const before = isLiked(state, recipeId);
  const isRunning = likes.wanted.has(recipeId);
  if (!localOnly) {
    likes.wanted.set(recipeId, like);
    if (state.Recipe.loadingRecipes || countLikes(state, recipeId) === undefined) likes.mustCountAgain = true;
  }
  if (like) yield* put(appRatingActionCreators.setCoreTaskAccomplished(AppRatingCoreTaskEnum.SavedRecipe));
  logEvent('recipe.liked', { like, recipe_id: recipeId });
  if (localOnly) {
    yield* showLike(recipeId, like);
    return;
  }
  yield* showLikeEverywhere(recipeId, like);
  if (isRunning) return;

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

function* getRecipeLikes(likes: Likes): SagaGenerator<void> {
  try {
    const list = yield* fetchApi({ ...service, functionName: 'getRecipes', functionParams: [true] });
    yield* put(recipes.getRecipeLikesSuccess(convertRecipesLikesToLegacy(list)));
    if (likes.wanted.size > 0) likes.mustCountAgain = true;
  } catch (error) {
    workerLog.error('getRecipeLikes:', error);
    yield* put(recipes.getRecipeLikesFailed(getPromiseError(error)));
  }
}

function* getLikedRecipesMap({ wanted }: Likes): SagaGenerator<void> {
  try {
    if (!(yield* select(userIdSelector))) throw Errors.Auth.UserNotFound;
    const list = yield* fetchApi({
      ...service,
      functionName: 'getUserRecipesLiked',
      functionParams: [false, undefined, undefined, true],
      serviceParams: { accessToken: yield* select(tokenSelector) },
    });
    if (!Array.isArray(list)) throw new Error('The liked recipes are no list');
    const liked = list.flatMap(({ recipe_id: id }) => (id ? [[id, true] as const] : []));
    yield* put(favorites.getLikedRecipesMapSuccess(Object.fromEntries([...liked, ...wanted])));
  } catch (error) {
    yield* put(favorites.getLikedRecipesMapFailed(getPromiseError(error).message || null));
  }
}

/** Keeps who likes what: on the phone at once, in the cloud as soon as it answers. */
export function* likesSaga() {
  const likes: Likes = { wanted: new Map(), mustCountAgain: false };
  yield* takeEvery(favorites.likeUnlikeRecipe, likeUnlikeRecipe, likes);
  yield* takeLatest(recipes.getRecipeLikes, getRecipeLikes, likes);
  yield* takeLatest(favorites.getLikedRecipesMap, getLikedRecipesMap, likes);
}
