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
import { untilGone } from '@/cloud/rest/untilGone';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { authService } from '@/platform/identity';
import { departures } from '@/state/auth/departures';
import { userSelector } from '@/state/auth/selectors';
import { checkEmptyUser } from '@/state/auth/user';
import { mergeSectionList } from '@/state/cookControl/lists';
import { untilAnswered } from '@/state/network/untilAnswered';
import { notificationActionCreators as actions } from '@/state/notification/actions';
import type { NotificationItem } from '@/state/notification/types';
import type { RootState } from '@/state/slices';
import { createNotificationSectionList } from './sections';

const PAGE_SIZE = 20;

const getMessage = (error: unknown): string | undefined => getPromiseError(error).message || undefined;

const selectSlice = (state: RootState) => state.Notification;

/** What followed the first page when that is read again: nobody who reads there is sent back to the top. */
function findFollowing(page: readonly NotificationItem[], held: readonly NotificationItem[]) {
  const ids = new Set(page.map((item) => item.notification_id));
  const end = Date.parse(page.at(-1)?.created_at ?? '');
  // Else there may be others in between.
  if (!held.some((item) => ids.has(item.notification_id))) return [];
  return held.filter((item) => !ids.has(item.notification_id) && Date.parse(item.created_at) <= end);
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
    const held = (yield* select(selectSlice)).notifications;
    if (isFromStart) {
      const page = data ?? [];
      const following = nextCursor
        ? findFollowing(
            page,
            held.flatMap((section) => section.data),
          )
        : [];
      // They were seen when they came.
      const items = [...page, ...following.map((item) => ({ ...item, is_new: false }))];
      yield* put(
        actions.getNotificationsSuccess({
          notifications: createNotificationSectionList(items),
          nextCursor: following.length > 0 ? notificationCursor : nextCursor,
        }),
      );
      return;
    }
    // A notice that came meanwhile moves the others on to the next page.
    const known = new Set(held.flatMap(({ data: items }) => items.map((item) => item.notification_id)));
    const added = (data ?? []).filter((item) => !known.has(item.notification_id));
    yield* put(
      actions.getNotificationsSuccess({
        notifications: mergeSectionList(held, createNotificationSectionList(added)),
        nextCursor,
      }),
    );
  } catch (error) {
    workerLog.error('errorMsg:', getMessage(error));
    yield* put(actions.getNotificationsFailed(getMessage(error)));
  }
}

/** One load at a time. A new one from the start ends what still runs, so that no late page mixes with its own. */
function* followLoads(): SagaGenerator<void> {
  let running: Task | undefined;
  while (true) {
    const action = yield* take([actions.getNotifications, ...departures]);
    const isNextPage = actions.getNotifications.match(action) && !action.payload;
    if (isNextPage && (running?.isRunning() || !(yield* select(selectSlice)).notificationCursor)) continue;
    if (running) yield* cancel(running);
    if (actions.getNotifications.match(action)) running = yield* fork(load, action.payload);
  }
}

function* checkForNew(): SagaGenerator<void> {
  if (checkEmptyUser(yield* select(userSelector))) return;
  const { answer } = yield* race({
    answer: untilAnswered(
      () => fetchApi({ ...USERS_SERVICE, functionName: 'getNotification', functionParams: [] }),
      { onFailure: (error) => workerLog.error('notif new count failed:', getMessage(error)) },
    ),
    // Any of these says so meanwhile, and knows better: a message that came, the list that was read, a sign-out.
    known: take([actions.setNotificationHasNew, ...departures]),
  });
  if (!answer) return;
  yield* put(actions.setNotificationHasNew((answer.data ?? []).some(({ is_new }) => is_new === true)));
}

function* deleteNotification({ payload: id }: ReturnType<typeof actions.deleteNotification>) {
  try {
    yield* untilGone(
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

/** What the users service keeps for the notification centre. */
export function* notificationSaga() {
  yield* fork(followLoads);
  yield* takeLatest(actions.getNotificationCount, checkForNew);
  yield* takeEvery(actions.deleteNotification, deleteNotification);
  yield* takeEvery(actions.updateNotification, markAllRead);
}
