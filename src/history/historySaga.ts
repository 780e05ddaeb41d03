import { all, call, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { ignoreNotFound } from '@/cloud/rest/ignoreNotFound';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { i18n } from '@/i18n/i18n';
import { withMeta } from '@/state/access/outcome';
import { AppRatingCoreTaskEnum, appRatingActionCreators } from '@/state/appRating/actions';
import { userIdSelector, userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { historyActionCreators as actions } from '@/state/history/actions';
import type { PostHistoryPayload } from '@/state/history/types';
import type { RootState } from '@/state/slices';
import { toasts } from '@/ui/design/toast/toasts';
import { makeCookingHistoryBody } from './cookingHistoryBody';

function* requireUser() {
  if (checkEmptyUser(yield* select(userSelector))) throw Errors.Auth.UserNotFound;
}

/**
 * Whether the history already has a record of this session. If the record was sent again, the service would add a
 * second one.
 */
function* isRecorded(sessionId: unknown) {
  const links = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getSessionsCookingHistoryJoin',
    functionParams: [String(sessionId)],
  });
  return Array.isArray(links) && links.length > 0;
}

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

/** Returns once the cook is in the history. Throws if the service refuses it. */
function* postUntilRecorded(entry: PostHistoryPayload): SagaGenerator<void> {
  let { isRepeated } = entry;
  yield* retryUntilDelivered(function* () {
    try {
      if (isRepeated && (yield* isRecorded(entry.data?.session_id))) return;
      yield* fetchApi({
        ...USERS_SERVICE,
        functionName: 'postCookingHistory',
        functionParams: [makeCookingHistoryBody(entry)],
      });
    } catch (error) {
      isRepeated = true;
      throw error;
    }
  });
}

function createPoster() {
  const runningPosts = new Set<unknown>();
  return function* (entry: PostHistoryPayload): SagaGenerator<void> {
    // Add the session ID to the outcome. Several probes may start together, and each must find the outcome of its own
    // record.
    const sessionId = entry.data?.session_id;
    const meta = sessionId === undefined ? {} : { sessionId: String(sessionId) };
    if (meta.sessionId && runningPosts.has(meta.sessionId)) return;
    runningPosts.add(meta.sessionId);
    try {
      yield* requireUser();
      yield* postUntilRecorded(entry);
      yield* put(withMeta(actions.postHistorySuccess(), meta));
      workerLog.info('successful post history:', sessionId);
    } catch (error) {
      const message = getMessage(error);
      workerLog.error('post history error Msg:', message);
      yield* put(withMeta(actions.postHistoryFailed(message), meta));
    } finally {
      runningPosts.delete(meta.sessionId);
    }
  };
}

function* deleteHistory({ payload: id }: ReturnType<typeof actions.deleteHistory>): SagaGenerator<void> {
  try {
    yield* requireUser();
    yield* ignoreNotFound(
      fetchApi({
        ...USERS_SERVICE,
        functionName: 'deleteCookingHistory',
        functionParams: [id],
      }),
    );
    yield* put(actions.deleteHistorySuccess());
  } catch (error) {
    const message = getMessage(error);
    workerLog.error('delete history error Msg:', message);
    yield* put(actions.deleteHistoryFailed(message, id));
    toasts.show({
      type: 'custom',
      text1: i18n.t('screens:cookingHistory.notDeleted'),
      text2: i18n.t('error.somethingWentWrong'),
      props: { type: 'error', icon: 'caution' },
    });
  }
}

function* getCookAgain({
  payload: { modelNumber = '' },
}: ReturnType<typeof actions.getCookAgain>): SagaGenerator<void> {
  const userId = yield* select(userIdSelector);
  try {
    yield* requireUser();
    const data = yield* fetchApi({
      ...USERS_SERVICE,
      functionName: 'getCookAgain',
      functionParams: [modelNumber],
    });
    // Ignore the cooks if another user has signed in meanwhile.
    if (!(yield* isStillSignedIn(userId))) return;
    yield* put(actions.getCookAgainSuccess({ modelNumber, data: Array.isArray(data) ? data : [] }));
  } catch (error) {
    workerLog.error('cook again error Msg:', getMessage(error));
  }
}

/** Records started cooks in the user's history, deletes records, and loads the cooks that can be repeated. */
export function* historySaga() {
  yield* takeEvery(actions.deleteHistory, deleteHistory);
  const post = createPoster();
  yield* takeEvery(actions.postHistory, function* ({ payload }) {
    yield* put(appRatingActionCreators.setCoreTaskAccomplished(AppRatingCoreTaskEnum.CookingSessionStarted));
    yield* post(payload);
  });
  // Sends records again that were still unsent when the app was closed or the user signed out.
  yield* takeEvery(actions.postUnsentHistory, function* () {
    const unsent = yield* select((state: RootState) => state.History.unsent);
    yield* all(Object.values(unsent).map((entry) => call(post, { ...entry, isRepeated: true })));
  });
  yield* takeEvery(actions.getCookAgain, getCookAgain);
}
