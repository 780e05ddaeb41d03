import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { isDeepEqual } from '@/base/isDeepEqual';
import { getUploadFileName } from '@/cloud/graphql/media/files';
import { fetchApi, isTemporaryFailure } from '@/cloud/rest/fetchApi';
import { ignoreNotFound } from '@/cloud/rest/ignoreNotFound';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { userIdSelector } from '@/state/auth/selectors';
import { uploadOwnPhoto } from '@/state/camera/uploadPhoto';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import {
  favoriteCalculationsSelector,
  likedRecipesCursorSelector,
  likesRecipesSelector,
} from '@/state/favorite/selectors';
import type { FavoriteCalculationBody } from '@/state/favorite/types';
import type { RecipeSummary } from '@/state/recipe/types';

const FIRST_PAGE_SIZE = 20;
const NEXT_PAGE_SIZE = 10;

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

function* requireUser() {
  const userId = yield* select(userIdSelector);
  if (!userId) throw Errors.Auth.UserNotFound;
  return userId;
}

/**
 * Returns a saga that runs a request and dispatches its outcome. Dispatches nothing if another user has signed in by
 * then.
 */
function forSameUser<Action>(
  request: (action: Action) => SagaGenerator<UnknownAction>,
  failed: (message: string | null) => UnknownAction,
) {
  return function* (action: Action): SagaGenerator<void> {
    const userId = yield* select(userIdSelector);
    let outcome: UnknownAction;
    try {
      outcome = yield* whileSignedIn(request(action));
    } catch (error) {
      outcome = failed(getMessage(error));
    }
    if ((yield* select(userIdSelector)) === userId) yield* put(outcome);
  };
}

function* getFavoriteCalculations(): SagaGenerator<UnknownAction> {
  yield* requireUser();
  const before = yield* select(favoriteCalculationsSelector);
  const favorites = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getCalculatorFavorites',
  });
  if (!Array.isArray(favorites)) throw new Error('The favourites are no list');
  // Load the list again if a favourite was saved or deleted in the meantime, because the response may be older than
  // this change.
  if ((yield* select(favoriteCalculationsSelector)) !== before) return yield* getFavoriteCalculations();
  return actions.getFavoriteCalculationsSuccess(favorites);
}

/** Number of times that the list of liked recipes was loaded from its first page. */
interface LikedPages {
  reloadCount: number;
}

interface Likes {
  recipes: RecipeSummary[];
  nextCursor: string | undefined;
  hasMore: boolean;
}

/** Loads one page of liked recipes, or further pages until there are at least `least` recipes. */
function* loadLikes(after: string, limit: number, least = 0): SagaGenerator<Likes> {
  const page = yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: 'getUserRecipesLiked',
    functionParams: [true, after, limit],
  });
  const { data = [], paging = {} } = Array.isArray(page) ? {} : page;
  const recipes = data.flatMap(({ recipe }) => recipe ?? []);
  const nextCursor = paging.cursors?.after;
  // The last page may name its own cursor as the next one. Stop there, because the requests would never end otherwise.
  const hasMore = Boolean(paging.has_more && nextCursor && nextCursor !== after);
  if (!nextCursor || !hasMore || recipes.length === 0 || recipes.length >= least) {
    return { recipes, nextCursor, hasMore };
  }
  const rest = yield* loadLikes(nextCursor, limit, least - recipes.length);
  return { ...rest, recipes: [...recipes, ...rest.recipes] };
}

function* getLikedRecipes(
  pages: LikedPages,
  { payload: isFirst }: ReturnType<typeof actions.getLikedRecipes>,
): SagaGenerator<void> {
  if (isFirst) pages.reloadCount += 1;
  const { reloadCount } = pages;
  const userId = yield* select(userIdSelector);
  try {
    yield* requireUser();
    yield* put(isFirst ? actions.getLikedRecipesLoading() : actions.getLikedRecipesLoadingMore());
    const cursor = yield* select(likedRecipesCursorSelector);
    const { recipes, nextCursor, hasMore } = isFirst
      ? // Load as many recipes as are shown, so that the user keeps the scroll position.
        yield* loadLikes('', FIRST_PAGE_SIZE, (yield* select(likesRecipesSelector)).length)
      : yield* loadLikes(cursor ?? '', NEXT_PAGE_SIZE);
    // Ignore this page if the list was reloaded or another user has signed in.
    if (reloadCount !== pages.reloadCount || (yield* select(userIdSelector)) !== userId) return;
    if (!isFirst && cursor !== (yield* select(likedRecipesCursorSelector))) return;
    const data = isFirst ? recipes : [...(yield* select(likesRecipesSelector)), ...recipes];
    yield* put(actions.getLikedRecipesSuccess({ data, nextCursor, hasMore }));
  } catch (error) {
    if (reloadCount !== pages.reloadCount || (yield* select(userIdSelector)) !== userId) return;
    yield* put(actions.getLikedRecipesFailed(getMessage(error)));
  }
}

/** Returns whether only this phone can read the address, for example the address of a picked photo. */
const isOnPhone = (address: unknown): address is string =>
  typeof address === 'string' && /^(?!https?:)[a-z-]+:/i.test(address);

/**
 * Returns a favourite's settings for storing. If only this phone can read the picture, uploads it and uses its new
 * address.
 */
function* storePicture(data: FavoriteCalculationBody['data']) {
  const { icon } = data;
  if (!isOnPhone(icon)) return data;
  const photo = { localMediaPath: icon, uploadMediaPath: getUploadFileName() };
  return { ...data, icon: yield* uploadOwnPhoto(photo) };
}

/**
 * Returns a favourite in a form that can be compared with another one. Leaves out the picture, because its address
 * changes with each upload. Null means the same as no value.
 */
const toStored = ({ name, model_number, data }: FavoriteCalculationBody) =>
  JSON.parse(
    JSON.stringify(
      { name, model_number, data: { ...data, icon: undefined } },
      (_, value) => value ?? undefined,
    ),
  );
const isSame = (one: FavoriteCalculationBody, other: FavoriteCalculationBody) =>
  isDeepEqual(toStored(one), toStored(other));

function* findSaved(target: FavoriteCalculationBody) {
  const favorites = yield* fetchApi({ ...USERS_SERVICE, functionName: 'getCalculatorFavorites' });
  if (!Array.isArray(favorites)) return undefined;
  return favorites.find((favorite) => isSame(favorite, target));
}

/**
 * Returns a saga that saves favourites. If a request got no response, the next attempt first checks whether the
 * favourite was stored, to avoid saving it twice.
 */
function createSaving() {
  let unanswered: FavoriteCalculationBody[] = [];

  function* save(payload: FavoriteCalculationBody) {
    const isOther = (one: FavoriteCalculationBody) => !isSame(one, payload);
    let favorite = !unanswered.every(isOther) ? yield* findSaved(payload) : undefined;
    if (!favorite) {
      const body = { ...payload, data: yield* storePicture(payload.data) };
      unanswered = [...unanswered.filter(isOther), payload];
      favorite = yield* fetchApi({
        ...USERS_SERVICE,
        functionName: 'postCalculatorFavorites',
        functionParams: [body],
      });
    }
    unanswered = unanswered.filter(isOther);
    return actions.postFavoriteCalculationSuccess(favorite);
  }

  return function* addFavoriteCalculation({
    payload,
  }: ReturnType<typeof actions.postFavoriteCalculation>): SagaGenerator<UnknownAction> {
    try {
      return yield* save(payload);
    } catch (error) {
      if (!isTemporaryFailure(error)) throw error;
      return yield* save(payload);
    }
  };
}

function* updateFavoriteCalculation({
  payload: { calculationId, favoriteCalculationBody, index },
}: ReturnType<typeof actions.updateFavoriteCalculation>): SagaGenerator<UnknownAction> {
  const data = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'patchCalculatorFavorites',
    functionParams: [calculationId, favoriteCalculationBody],
  });
  return actions.updateFavoriteCalculationSuccess({ data, index });
}

function* deleteFavoriteCalculation({
  payload: { calculationId },
}: ReturnType<typeof actions.deleteFavoriteCalculation>): SagaGenerator<UnknownAction> {
  yield* ignoreNotFound(
    fetchApi({
      ...USERS_SERVICE,
      functionName: 'deleteCalculatorFavorites',
      functionParams: [calculationId],
    }),
  );
  return actions.deleteFavoriteCalculationSuccess({ calculationId });
}

/** Reloads the favourites after a failure, because another phone may have changed or deleted one. */
function* reloadFavorites() {
  yield* put(actions.getFavoriteCalculations());
}

/** Stores the user's cook settings in the account, and loads the recipes that they like. */
export function* favoritesRootWorker() {
  yield* takeEvery(
    actions.getFavoriteCalculations,
    forSameUser(getFavoriteCalculations, actions.getFavoriteCalculationsFailed),
  );
  yield* takeEvery(actions.getLikedRecipes, getLikedRecipes, { reloadCount: 0 });
  yield* takeEvery(
    actions.postFavoriteCalculation,
    forSameUser(createSaving(), actions.postFavoriteCalculationFailed),
  );
  yield* takeEvery(
    actions.updateFavoriteCalculation,
    forSameUser(updateFavoriteCalculation, actions.updateFavoriteCalculationFailed),
  );
  yield* takeEvery(
    actions.deleteFavoriteCalculation,
    forSameUser(deleteFavoriteCalculation, actions.deleteFavoriteCalculationFailed),
  );
  yield* takeEvery(
    [actions.updateFavoriteCalculationFailed, actions.deleteFavoriteCalculationFailed],
    reloadFavorites,
  );
}
