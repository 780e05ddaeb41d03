import type { UnknownAction } from '@reduxjs/toolkit';
import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { isDeepEqual } from '@/base/isDeepEqual';
import { nameUpload } from '@/cloud/graphql/media/files';
import { fetchApi, isPassing } from '@/cloud/rest/fetchApi';
import { RECIPES_SERVICE } from '@/cloud/rest/recipes';
import { untilGone } from '@/cloud/rest/untilGone';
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

/** Tells what came of a request, but for somebody else who has the phone by then. */
function personal<Action>(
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
  // The answer may be older than what was saved or deleted meanwhile.
  if ((yield* select(favoriteCalculationsSelector)) !== before) return yield* getFavoriteCalculations();
  return actions.getFavoriteCalculationsSuccess(favorites);
}

/** How often the list of liked recipes was begun anew. */
interface LikedPages {
  begun: number;
}

interface Likes {
  recipes: RecipeSummary[];
  nextCursor: string | undefined;
  hasMore: boolean;
}

/** One page of the liked recipes, or as many as it takes to have `least` of them. */
function* loadLikes(after: string, limit: number, least = 0): SagaGenerator<Likes> {
  const page = yield* fetchApi({
    ...RECIPES_SERVICE,
    functionName: 'getUserRecipesLiked',
    functionParams: [true, after, limit],
  });
  const { data = [], paging = {} } = Array.isArray(page) ? {} : page;
  const recipes = data.flatMap(({ recipe }) => recipe ?? []);
  const nextCursor = paging.cursors?.after;
  // A page that leads to itself or to the first one would be asked for without end.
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
  if (isFirst) pages.begun += 1;
  const { begun } = pages;
  const userId = yield* select(userIdSelector);
  try {
    yield* requireUser();
    yield* put(isFirst ? actions.getLikedRecipesLoading() : actions.getLikedRecipesLoadingMore());
    const cursor = yield* select(likedRecipesCursorSelector);
    const { recipes, nextCursor, hasMore } = isFirst
      ? // A person who reads the list keeps the place.
        yield* loadLikes('', FIRST_PAGE_SIZE, (yield* select(likesRecipesSelector)).length)
      : yield* loadLikes(cursor ?? '', NEXT_PAGE_SIZE);
    // A page of a list that is no more. The loaders belong to the newer one.
    if (begun !== pages.begun || (yield* select(userIdSelector)) !== userId) return;
    if (!isFirst && cursor !== (yield* select(likedRecipesCursorSelector))) return;
    const data = isFirst ? recipes : [...(yield* select(likesRecipesSelector)), ...recipes];
    yield* put(actions.getLikedRecipesSuccess({ data, nextCursor, hasMore }));
  } catch (error) {
    if (begun !== pages.begun || (yield* select(userIdSelector)) !== userId) return;
    yield* put(actions.getLikedRecipesFailed(getMessage(error)));
  }
}

/** An address that only this phone can read, as a picked photo has it. */
const isOnPhone = (address: unknown): address is string =>
  typeof address === 'string' && /^(?!https?:)[a-z-]+:/i.test(address);

/** The settings as they are stored: with a picture that every phone can load. */
function* storePicture(data: FavoriteCalculationBody['data']) {
  const { icon } = data;
  if (!isOnPhone(icon)) return data;
  const photo = { localMediaPath: icon, uploadMediaPath: nameUpload() };
  return { ...data, icon: yield* uploadOwnPhoto(photo) };
}

/** What the service keeps of a favourite. A picture has another address after each upload, and null is the same as nothing. */
const toStored = ({ name, model_number, data }: FavoriteCalculationBody) =>
  JSON.parse(
    JSON.stringify(
      { name, model_number, data: { ...data, icon: undefined } },
      (_, value) => value ?? undefined,
    ),
  );
const isSame = (one: FavoriteCalculationBody, other: FavoriteCalculationBody) =>
  isDeepEqual(toStored(one), toStored(other));

function* findSaved(wanted: FavoriteCalculationBody) {
  const favorites = yield* fetchApi({ ...USERS_SERVICE, functionName: 'getCalculatorFavorites' });
  if (!Array.isArray(favorites)) return undefined;
  return favorites.find((favorite) => isSame(favorite, wanted));
}

/** A person who saves once more what seemed to fail must not have it twice: perhaps only the answer was lost. */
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
      if (!isPassing(error)) throw error;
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
  yield* untilGone(
    fetchApi({
      ...USERS_SERVICE,
      functionName: 'deleteCalculatorFavorites',
      functionParams: [calculationId],
    }),
  );
  return actions.deleteFavoriteCalculationSuccess({ calculationId });
}

/** Another phone may have changed or deleted what this one still lists. */
function* readAgain() {
  yield* put(actions.getFavoriteCalculations());
}

/** Keeps the cook settings that a person saves in their account, and lists the recipes that they like. */
export function* favoritesRootWorker() {
  yield* takeEvery(
    actions.getFavoriteCalculations,
    personal(getFavoriteCalculations, actions.getFavoriteCalculationsFailed),
  );
  yield* takeEvery(actions.getLikedRecipes, getLikedRecipes, { begun: 0 });
  yield* takeEvery(
    actions.postFavoriteCalculation,
    personal(createSaving(), actions.postFavoriteCalculationFailed),
  );
  yield* takeEvery(
    actions.updateFavoriteCalculation,
    personal(updateFavoriteCalculation, actions.updateFavoriteCalculationFailed),
  );
  yield* takeEvery(
    actions.deleteFavoriteCalculation,
    personal(deleteFavoriteCalculation, actions.deleteFavoriteCalculationFailed),
  );
  yield* takeEvery(
    [actions.updateFavoriteCalculationFailed, actions.deleteFavoriteCalculationFailed],
    readAgain,
  );
}
