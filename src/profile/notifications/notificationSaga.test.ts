import { expect, test, vi } from 'vitest';
import { notifications } from '@/platform/notifications';
import { getStore } from '@/state/access/store';
import { authActionCreators } from '@/state/auth/actions';
import { networkActionCreators } from '@/state/network/actions';
import { notificationActionCreators as actions } from '@/state/notification/actions';
import { shownNotificationsSelector } from '@/state/notification/selectors';
import type { RootState } from '@/state/slices';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { noticesOf } from '../../../simulator/services/userActivity';
import { notificationSaga } from './notificationSaga';

const PATH = '/users/notifications';
const HOUR_MS = 3_600_000;

/** An account that was told `count` things; the newest `unread` of them are new. */
async function open(count: number, unread = 0) {
  const { cloud, user, createSession } = await startSignedInCloud();
  const add = (notification_id: string, hoursAgo: number, is_new: boolean) =>
    noticesOf(cloud).put(notification_id, {
      notification_id,
      user_id: user.user_id,
      created_at: new Date(Date.now() - hoursAgo * HOUR_MS).toISOString(),
      title: notification_id,
      body: '',
      is_new,
    });
  for (let place = count; place > 0; place--) add(`n${place}`, place, place <= unread);
  const {
    dispatch,
    getState,
    actions: seen,
  } = startTestStore({
    families: [notificationSaga],
    state: { Auth: { user: createSession() } },
  });
  const slice = () => getState().Notification;
  const settled = () =>
    vi.waitFor(() => expect([slice().loadingNotification, slice().loadingMore]).toEqual([false, false]));
  return {
    cloud,
    add,
    dispatch,
    slice,
    seen,
    settled,
    shown: () =>
      shownNotificationsSelector(getState() as RootState).map(({ title, data }) => [
        title,
        data.map((item) => item.notification_id).join(' '),
      ]),
    async load(isFromStart: boolean) {
      dispatch(actions.getNotifications(isFromStart));
      await settled();
    },
    asked: () => cloud.seen(PATH).filter(({ method }) => method === 'GET'),
  };
}

test('what is new stands first, and reading it puts the bell and the badge out', async () => {
  const setBadge = vi.spyOn(notifications, 'setBadgeCount').mockResolvedValue();
  const { dispatch, slice, load, shown } = await open(8, 3);
  dispatch(actions.getNotificationCount());
  await vi.waitFor(() => expect(slice().hasNew).toBe(true));
  await load(true);
  expect(shown()).toEqual([
    ['New', 'n1 n2 n3'],
    ['Earlier', 'n4 n5 n6 n7 n8'],
  ]);
  dispatch(actions.updateNotification());
  await vi.waitFor(() => expect(slice().hasNew).toBe(false));
  expect(setBadge).toHaveBeenCalledWith(0);
});

test('the bell tells of something new also where the service didn’t answer as the app opened', async () => {
  const { cloud, dispatch, slice, asked } = await open(1, 1);
  cloud.switches.add({ path: PATH, status: 503, times: 1 });
  dispatch(actions.getNotificationCount());
  await vi.waitFor(() => expect(asked()).toHaveLength(1));
  await vi.waitFor(() => {
    for (const isInternetReachable of [false, true]) {
      dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
    }
    expect(slice().hasNew).toBe(true);
  });
});

test('pages follow each other without repeating a notice, and end with the last', async () => {
  const { load, shown, add, asked } = await open(25);
  await load(true);
  add('late', 0, true);
  await load(false);
  const all = Array.from({ length: 25 }, (_, index) => `n${index + 1}`).join(' ');
  expect(shown()).toEqual([['Earlier', all]]);
  await load(false);
  expect(asked()).toHaveLength(2);
});

test('a later page that fails is told apart from the list itself, and can be asked for again', async () => {
  const { cloud, load, slice, shown } = await open(25);
  await load(true);
  cloud.switches.add({ path: PATH, status: 400, times: 1 });
  await load(false);
  expect(slice()).toMatchObject({ hasFailed: false, hasMoreFailed: true });
  await load(false);
  expect(slice()).toMatchObject({ hasFailed: false, hasMoreFailed: false });
  expect(shown()[0]?.[1]?.split(' ')).toHaveLength(25);
});

test('a page that comes after a new start is left out', async () => {
  const { cloud, load, dispatch, settled, shown, add } = await open(25);
  await load(true);
  const answerPage = cloud.switches.hold({ path: PATH });
  dispatch(actions.getNotifications(false));
  await vi.waitFor(() => expect(cloud.seen(PATH)).toHaveLength(2));
  add('late', 0, true);
  dispatch(actions.getNotifications(true));
  await settled();
  answerPage();
  await fetch(`${cloud.url}/help`);
  expect(shown()[0]).toEqual(['New', 'late']);
  expect(shown()[1]?.[1]?.split(' ')).toHaveLength(20);
});

test('what is new comes above the pages that somebody reads, and deleted notices go', async () => {
  const { cloud, load, shown, add, asked } = await open(45, 1);
  await load(true);
  await load(false);
  add('late', 0, true);
  noticesOf(cloud).remove('n3');
  await load(true);
  const rest = Array.from({ length: 40 }, (_, index) => `n${index + 1}`).filter((id) => !/^n[13]$/.test(id));
  expect(shown()).toEqual([
    ['New', 'late n1'],
    ['Earlier', rest.join(' ')],
  ]);
  await load(false);
  expect(shown()[1]?.[1]).toMatch(/ n40 n41 n42 n43 n44 n45$/);
  expect(asked()).toHaveLength(4);
});

test('a deleted notice stays away, and comes back when the service refuses', async () => {
  const { cloud, load, dispatch, shown, seen } = await open(3, 1);
  await load(true);
  dispatch(actions.deleteNotification('n1'));
  expect(shown()).toEqual([['Earlier', 'n2 n3']]);
  await vi.waitFor(() => expect(seen).toContainEqual(actions.deleteNotificationSuccess('n1')));
  await load(true);
  expect(shown()).toEqual([['Earlier', 'n2 n3']]);

  cloud.switches.add({ path: PATH, method: 'DELETE', status: 400, code: 'BadRequest', message: 'No' });
  dispatch(actions.deleteNotification('n3'));
  expect(shown()).toEqual([['Earlier', 'n2']]);
  await vi.waitFor(() => expect(shown()).toEqual([['Earlier', 'n2 n3']]));
});

test('what is still on its way at a sign-out brings nothing back', async () => {
  const { cloud, load, dispatch, shown, slice } = await open(2, 1);
  await load(true);
  const answer = cloud.switches.hold({ path: PATH, times: 2 });
  dispatch(actions.getNotifications(true));
  dispatch(actions.getNotificationCount());
  await vi.waitFor(() => expect(cloud.seen(PATH)).toHaveLength(3));
  dispatch(actions.setNotificationHasNew(false));
  const { user } = getStore().getState().Auth;
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser(user));
  expect(slice()).toMatchObject({ notifications: [], loadingNotification: false });
  answer();
  // Its answer comes after theirs.
  dispatch(actions.deleteNotification('n2'));
  await vi.waitFor(() => expect(slice().deletions).toEqual({ n2: 'done' }));
  expect(shown()).toEqual([]);
  expect(slice().hasNew).toBe(false);
});
