import { all, call, put, type SagaGenerator, select, takeEvery } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { untilGone } from '@/cloud/rest/untilGone';
import { untilHeard } from '@/cloud/rest/untilHeard';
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

/** The service makes a second entry of whatever it is sent a second time. */
function* isKept(sessionId: unknown) {
  const links = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'getSessionsCookingHistoryJoin',
    functionParams: [String(sessionId)],
  });
  return Array.isArray(links) && links.length > 0;
}

const getMessage = (error: unknown): string | null => getPromiseError(error).message || null;

/** Ends with an entry in the history, or throws why the service has none. */
function* keep(entry: PostHistoryPayload): SagaGenerator<void> {
  let { isRepeated } = entry;
  yield* untilHeard(function* () {
    try {
      if (isRepeated && (yield* isKept(entry.data?.session_id))) return;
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
  const underWay = new Set<unknown>();
  return function* (entry: PostHistoryPayload): SagaGenerator<void> {
    // Several probes start together, and each waits for its own cook's entry.
    const sessionId = entry.data?.session_id;
    const meta = sessionId === undefined ? {} : { sessionId: String(sessionId) };
    if (meta.sessionId && underWay.has(meta.sessionId)) return;
    underWay.add(meta.sessionId);
    try {
      yield* requireUser();
      yield* keep(entry);
      yield* put(withMeta(actions.postHistorySuccess(), meta));
    } catch (error) {
      const message = getMessage(error);
      workerLog.error('post history error Msg:', message);
      yield* put(withMeta(actions.postHistoryFailed(message), meta));
    } finally {
      underWay.delete(meta.sessionId);
    }
  };
}

function* deleteHistory({ payload: id }: ReturnType<typeof actions.deleteHistory>): SagaGenerator<void> {
  try {
    yield* requireUser();
    yield* untilGone(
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
    // The cooks are the person's own, and somebody else may have the phone by now.
    if (!(yield* isStillSignedIn(userId))) return;
    yield* put(actions.getCookAgainSuccess({ modelNumber, data: Array.isArray(data) ? data : [] }));
  } catch (error) {
    workerLog.error('cook again error Msg:', getMessage(error));
  }
}

/** Records started cooks in the user's history, and brings what can be cooked again. */
export function* historySaga() {
  yield* takeEvery(actions.deleteHistory, deleteHistory);
  const post = createPoster();
  yield* takeEvery(actions.postHistory, function* ({ payload }) {
    yield* put(appRatingActionCreators.setCoreTaskAccomplished(AppRatingCoreTaskEnum.CookingSessionStarted));
    yield* post(payload);
  });
  // The app was closed before the phone was back on the internet, or its person had left.
  yield* takeEvery(actions.postUnsentHistory, function* () {
    const unsent = yield* select((state: RootState) => state.History.unsent);
    yield* all(Object.values(unsent).map((entry) => call(post, { ...entry, isRepeated: true })));
  });
  yield* takeEvery(actions.getCookAgain, getCookAgain);
}
