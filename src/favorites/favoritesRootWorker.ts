import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { randomUuid } from '@/base/randomIds';
import { getFileExtensionFromUrl } from '@/cloud/graphql/media/files';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { UserApi } from '@/cloud/rest/users';
import { userSelector } from '@/state/auth/selectors';
import { uploadOwnPhoto } from '@/state/camera/uploadOwnPhoto';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';
import type { FavoriteCalculationBody } from '@/state/favorite/types';

const service = { service: UserApi, prismaService: 'users' } as const;

function* authorise() {
  const { token } = yield* select(userSelector);
  return { accessToken: token };
}

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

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

/** Keeps the cook settings that a person saves in their account. */
export function* favoritesRootWorker() {
  yield* takeEvery(actions.postFavoriteCalculation, addFavoriteCalculation);
  yield* takeEvery(actions.deleteFavoriteCalculation, deleteFavoriteCalculation);
}
