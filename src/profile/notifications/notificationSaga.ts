import type { Task } from 'redux-saga';
import {
  call,
  cancel,
  fork,
  put,
  race,
  type SagaGenerator,
  select,
  take,
  takeEvery,
  takeLatest,
} from 'typed-redux-saga';
import { getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { ignoreNotFound } from '@/cloud/rest/ignoreNotFound';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { authService } from '@/platform/identity';
import { userSelector } from '@/state/auth/selectors';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { checkEmptyUser } from '@/state/auth/user';
import { mergeSectionList } from '@/state/cookControl/lists';
import { retryUntilSuccess } from '@/state/network/retryUntilSuccess';
import { notificationActionCreators as actions } from '@/state/notification/actions';
import type { NotificationItem } from '@/state/notification/types';
import type { RootState } from '@/state/slices';
import { createNotificationSectionList } from './sections';

const PAGE_SIZE = 20;

const getMessage = (error: unknown): string | undefined => getPromiseError(error).message || undefined;

const selectSlice = (state: RootState) => state.Notification;

/**
 * Returns the loaded notifications that follow the reloaded first page. They are kept, so that the list doesn't jump to
 * the top while the user reads further down.
 */
function listOlderNotifications(page: readonly NotificationItem[], loaded: readonly NotificationItem[]) {
  const ids = new Set(page.map((item) => item.notification_id));
  const end = Date.parse(page.at(-1)?.created_at ?? '');
  // Drop the loaded notifications if none of them is on the new page: there may be a gap between them and the new page.
  if (!loaded.some((item) => ids.has(item.notification_id))) return [];
  return loaded.filter((item) => !ids.has(item.notification_id) && Date.parse(item.created_at) <= end);
}

function* load(isFromStart: boolean): SagaGenerator<void> {
  try {
    yield* put(isFromStart ? actions.getNotificationsLoading() : actions.getNotificationsLoadingMore());
    const { notificationCursor } = yield* select(selectSlice);
    const { data, paging } = yield* fetchApi({
      ...USERS_SERVICE,
      functionName: 'getNotification',
      functionParams: [PAGE_SIZE, isFromStart ? undefined : notificationCursor],
    });
    const nextCursor = paging?.cursors?.after;
    const loadedSections = (yield* select(selectSlice)).notifications;
    if (isFromStart) {
      const page = data ?? [];
      const following = nextCursor
        ? listOlderNotifications(
            page,
            loadedSections.flatMap((section) => section.data),
          )
        : [];
      // Mark the following notifications as no longer new: the user saw them when they were first loaded.
      const items = [...page, ...following.map((item) => ({ ...item, is_new: false }))];
      yield* put(
        actions.getNotificationsSuccess({
          notifications: createNotificationSectionList(items),
          nextCursor: following.length > 0 ? notificationCursor : nextCursor,
        }),
      );
      return;
    }
    // If new notifications have arrived, older notifications have moved to the next page. Leave out the notifications
    // that are already loaded.
    const known = new Set(
      loadedSections.flatMap(({ data: items }) => items.map((item) => item.notification_id)),
    );
    const added = (data ?? []).filter((item) => !known.has(item.notification_id));
    yield* put(
      actions.getNotificationsSuccess({
        notifications: mergeSectionList(loadedSections, createNotificationSectionList(added)),
        nextCursor,
      }),
    );
  } catch (error) {
    workerLog.error('errorMsg:', getMessage(error));
    yield* put(actions.getNotificationsFailed(getMessage(error)));
  }
}

/**
 * Runs one load at a time. Reloading the list cancels a running load, so that a late page isn't mixed into the new
 * list.
 */
function* watchLoadRequests(): SagaGenerator<void> {
  let running: Task | undefined;
  while (true) {
    const action = yield* take([actions.getNotifications, ...signedOutActions]);
    const isNextPage = actions.getNotifications.match(action) && !action.payload;
    if (isNextPage && (running?.isRunning() || !(yield* select(selectSlice)).notificationCursor)) continue;
    if (running) yield* cancel(running);
    if (actions.getNotifications.match(action)) running = yield* fork(load, action.payload);
  }
}

function* checkForNew(): SagaGenerator<void> {
  if (checkEmptyUser(yield* select(userSelector))) return;
  const { answer } = yield* race({
    answer: retryUntilSuccess(
      () => fetchApi({ ...USERS_SERVICE, functionName: 'getNotification', functionParams: [] }),
      { onFailure: (error) => workerLog.error('notif new count failed:', getMessage(error)) },
    ),
    // Ignore the response after one of these actions, because it may be outdated: a notification has arrived, the list
    // was read, or the user has signed out.
    known: take([actions.setNotificationHasNew, ...signedOutActions]),
  });
  if (!answer) return;
  yield* put(actions.setNotificationHasNew((answer.data ?? []).some(({ is_new }) => is_new === true)));
}

function* deleteNotification({ payload: id }: ReturnType<typeof actions.deleteNotification>) {
  try {
    yield* ignoreNotFound(
      fetchApi({
        ...USERS_SERVICE,
        functionName: 'deleteNotification',
        functionParams: [id],
      }),
    );
    yield* put(actions.deleteNotificationSuccess(id));
  } catch (error) {
    yield* put(actions.deleteNotificationFailed(getMessage(error), id));
  }
}

function* markAllRead(): SagaGenerator<void> {
  try {
    yield* whileSignedIn(
      fetchApi({
        ...USERS_SERVICE,
        functionName: 'updateNotification',
        functionParams: [],
      }),
    );
    yield* call(authService.clearAppBadge);
    yield* put(actions.setNotificationHasNew(false));
  } catch (error) {
    yield* put(actions.updateNotificationFailed(getMessage(error)));
  }
}

export function* notificationSaga() {
  yield* fork(watchLoadRequests);
  yield* takeLatest(actions.getNotificationCount, checkForNew);
  yield* takeEvery(actions.deleteNotification, deleteNotification);
  yield* takeEvery(actions.updateNotification, markAllRead);
}
