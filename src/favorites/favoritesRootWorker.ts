import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { getFileExtensionFromUrl } from '@/cloud/graphql/media/files';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { RecipesApi } from '@/cloud/rest/recipes';
import { UserApi } from '@/cloud/rest/users';
import { tokenSelector, userIdSelector } from '@/state/auth/selectors';
import { uploadOwnPhoto } from '@/state/camera/uploadOwnPhoto';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import { likedRecipesCursorSelector, likesRecipesSelector } from '@/state/favorite/selectors';
import type { FavoriteCalculationBody } from '@/state/favorite/types';

const service = { service: UserApi, prismaService: 'users' } as const;

const FIRST_PAGE_SIZE = 20;
const NEXT_PAGE_SIZE = 10;

function* authorise() {
  return { accessToken: yield* select(tokenSelector) };
}

/** Lists belong to somebody. Whoever is signed in when one arrives may be another. */
function* requireUser() {
  const userId = yield* select(userIdSelector);
  if (!userId) throw Errors.Auth.UserNotFound;
  return userId;
}

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

function* getFavoriteCalculations(): SagaGenerator<void> {
  try {
    const userId = yield* requireUser();
    const favorites = yield* fetchApi({
      ...service,
      functionName: 'getCalculatorFavorites',
      serviceParams: yield* authorise(),
    });
    if (!Array.isArray(favorites)) throw new Error('The favourites are no list');
    if ((yield* select(userIdSelector)) !== userId) return;
    yield* put(actions.getFavoriteCalculationsSuccess(favorites));
  } catch (error) {
    yield* put(actions.getFavoriteCalculationsFailed(getMessage(error)));
  }
}

/** How often the list of liked recipes was begun anew. */
interface LikedPages {
  begun: number;
}

function* getLikedRecipes(
  pages: LikedPages,
  { payload: isFirst }: ReturnType<typeof actions.getLikedRecipes>,
): SagaGenerator<void> {
  if (isFirst) pages.begun += 1;
  const { begun } = pages;
  try {
    const userId = yield* requireUser();
    yield* put(isFirst ? actions.getLikedRecipesLoading() : actions.getLikedRecipesLoadingMore());
    const cursor = yield* select(likedRecipesCursorSelector);
    const page = yield* fetchApi({
      service: RecipesApi,
      prismaService: 'recipes',
      functionName: 'getUserRecipesLiked',
      functionParams: isFirst ? [true, '', FIRST_PAGE_SIZE] : [true, cursor ?? '', NEXT_PAGE_SIZE],
      serviceParams: yield* authorise(),
    });
    // A page of a list that is no more. The loaders belong to the newer one.
    if (begun !== pages.begun || (yield* select(userIdSelector)) !== userId) return;
    if (!isFirst && cursor !== (yield* select(likedRecipesCursorSelector))) return;
    const { data = [], paging = {} } = Array.isArray(page) ? {} : page;
    const recipes = data.flatMap(({ recipe }) => recipe ?? []);
    yield* put(
      actions.getLikedRecipesSuccess({
        data: isFirst ? recipes : [...(yield* select(likesRecipesSelector)), ...recipes],
        nextCursor: paging.cursors?.after,
        hasMore: Boolean(paging.has_more),
      }),
    );
  } catch (error) {
    if (begun === pages.begun) yield* put(actions.getLikedRecipesFailed(getMessage(error)));
  }
}

/** An address that only this phone can read, as a picked photo has it. */
const isOnPhone = (address: unknown): address is string =>
  typeof address === 'string' && /^(?!https?:)[a-z-]+:/i.test(address);

/** The settings as they are stored: with a picture that every phone can load. */
function* storePicture(data: FavoriteCalculationBody['data']) {
  const { icon } = data;
  if (!isOnPhone(icon)) return data;
  const extension = getFileExtensionFromUrl(icon) || 'jpg';
  const photo = { localMediaPath: icon, uploadMediaPath: `${randomUuid()}.${extension}` };
  return { ...data, icon: yield* uploadOwnPhoto(photo) };
}

function* addFavoriteCalculation({
  payload,
}: ReturnType<typeof actions.postFavoriteCalculation>): SagaGenerator<void> {
  try {
    const body = { ...payload, data: yield* storePicture(payload.data) };
    const favorite = yield* fetchApi({
      ...service,
      functionName: 'postCalculatorFavorites',
      functionParams: [body],
      serviceParams: yield* authorise(),
    });
    yield* put(actions.postFavoriteCalculationSuccess(favorite));
  } catch (error) {
    yield* put(actions.postFavoriteCalculationFailed(getMessage(error)));
  }
}

function* updateFavoriteCalculation({
  payload: { calculationId, favoriteCalculationBody, index },
}: ReturnType<typeof actions.updateFavoriteCalculation>): SagaGenerator<void> {
  try {
    const data = yield* fetchApi({
      ...service,
      functionName: 'patchCalculatorFavorites',
      functionParams: [calculationId, favoriteCalculationBody],
      serviceParams: yield* authorise(),
    });
    yield* put(actions.updateFavoriteCalculationSuccess({ data, index }));
  } catch (error) {
    yield* put(actions.updateFavoriteCalculationFailed(getMessage(error)));
  }
}

function* deleteFavoriteCalculation({
  payload: { calculationId },
}: ReturnType<typeof actions.deleteFavoriteCalculation>): SagaGenerator<void> {
  try {
    yield* fetchApi({
      ...service,
      functionName: 'deleteCalculatorFavorites',
      functionParams: [calculationId],
      serviceParams: yield* authorise(),
    });
    yield* put(actions.deleteFavoriteCalculationSuccess({ calculationId }));
  } catch (error) {
    yield* put(actions.deleteFavoriteCalculationFailed(getMessage(error)));
  }
}

/** Keeps the cook settings that a person saves in their account, and lists the recipes that they like. */
export function* favoritesRootWorker() {
  yield* takeEvery(actions.getFavoriteCalculations, getFavoriteCalculations);
  yield* takeEvery(actions.getLikedRecipes, getLikedRecipes, { begun: 0 });
  yield* takeEvery(actions.postFavoriteCalculation, addFavoriteCalculation);
  yield* takeEvery(actions.updateFavoriteCalculation, updateFavoriteCalculation);
  yield* takeEvery(actions.deleteFavoriteCalculation, deleteFavoriteCalculation);
}
