import { put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { UserApi } from '@/cloud/rest/users';
import { userSelector } from '@/state/auth/selectors';
import { favoriteActionCreators as actions } from '@/state/favorite/actions';

const service = { service: UserApi, prismaService: 'users' } as const;

function* authorise() {
  const { token } = yield* select(userSelector);
  return { accessToken: token };
}

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

function* addFavoriteCalculation({
  payload,
}: ReturnType<typeof actions.postFavoriteCalculation>): SagaGenerator<void> {
  try {
    const favorite = yield* fetchApi({
      ...service,
      functionName: 'postCalculatorFavorites',
      functionParams: [payload],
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
