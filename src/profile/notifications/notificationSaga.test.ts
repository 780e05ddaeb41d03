/*
 * Tests the notification saga with a real store and a simulated cloud, without any user interface.
 * `open` fills the cloud with numbered notifications, starts the saga for a signed-in user and
 * returns helpers that dispatch, wait and summarise the state. The cloud's switches make requests
 * fail or hold back their responses, which lets the tests put reloads, later pages, deletions and
 * signing out in a chosen order. Many expected values rest on the saga's page size of 20: an
 * account with 25 notifications has two pages, one with 45 has three.
 */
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

/** Signs in to an account with `count` notifications. The newest `unread` of them are new. */
async function open(count: number, unread = 0) {
  const { cloud, user, createSession } = await startSignedInCloud();
  // Writes straight to the simulated service, so the store learns of it only with its next
  // request. With `hoursAgo` 0 the notification is newer than all those made by `open`.
  const add = (notification_id: string, hoursAgo: number, is_new: boolean) =>
    noticesOf(cloud).put(notification_id, {
      notification_id,
      user_id: user.user_id,
      created_at: new Date(Date.now() - hoursAgo * HOUR_MS).toISOString(),
      title: notification_id,
      body: '',
      is_new,
    });
  // Numbers rise with age: `n1` is one hour old and `n8` eight. With a count of 8 and 3 unread,
  // `n1` to `n3` are new.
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
  // The saga puts its loading action before its first request, so the flag is already set when
  // this starts to wait. If the saga skips a load, both flags are still false and the wait ends at
  // once.
  const waitUntilLoaded = () =>
    vi.waitFor(() => expect([slice().loadingNotification, slice().loadingMore]).toEqual([false, false]));
  return {
    cloud,
    add,
    dispatch,
    slice,
    seen,
    waitUntilLoaded,
    // Gives one pair for each section, such as `['New', 'n1 n2 n3']`, which makes order, gaps and
    // repeats visible in a single comparison.
    shown: () =>
      shownNotificationsSelector(getState() as RootState).map(({ title, data }) => [
        title,
        data.map((item) => item.notification_id).join(' '),
      ]),
    async load(isFromStart: boolean) {
      dispatch(actions.getNotifications(isFromStart));
      await waitUntilLoaded();
    },
    // Counts GET requests only. The check for new notifications uses the same path and is
    // included.
    asked: () => cloud.getRequests(PATH).filter(({ method }) => method === 'GET'),
  };
}

test('new notifications come first, and reading them clears the bell and the badge', async () => {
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
  // Needs no wait: the saga clears the badge before it puts the action that sets `hasNew` to
  // false.
  expect(setBadge).toHaveBeenCalledWith(0);
});

test('the bell shows new notifications even if the first request has failed', async () => {
  const { cloud, dispatch, slice, asked } = await open(1, 1);
  cloud.switches.add({ path: PATH, status: 503, times: 1 });
  dispatch(actions.getNotificationCount());
  await vi.waitFor(() => expect(asked()).toHaveLength(1));
  // The recorded request doesn't prove that its failure has reached the saga, so a single change
  // to online could come too early. Each attempt goes offline and online again until the retry
  // succeeds.
  await vi.waitFor(() => {
    for (const isInternetReachable of [false, true]) {
      dispatch(networkActionCreators.setNetInfo({ type: 'wifi', isInternetReachable, details: null }));
    }
    expect(slice().hasNew).toBe(true);
  });
});

test('pages don’t repeat a notification, and loading ends with the last page', async () => {
  const { load, shown, add, asked } = await open(25);
  await load(true);
  // The first page held `n1` to `n20`. A newer notification can push `n20` onto the second page,
  // where the saga has to drop it as already loaded. 'late' itself isn't shown, because only a
  // reload fetches the top.
  add('late', 0, true);
  await load(false);
  const all = Array.from({ length: 25 }, (_, index) => `n${index + 1}`).join(' ');
  expect(shown()).toEqual([['Earlier', all]]);
  // The last page came without a cursor, so the saga ignores this request and the count stays at
  // 2.
  await load(false);
  expect(asked()).toHaveLength(2);
});

test('a failed later page is reported separately from the list, and can be loaded again', async () => {
  const { cloud, load, slice, shown } = await open(25);
  await load(true);
  cloud.switches.add({ path: PATH, status: 400, times: 1 });
  await load(false);
  expect(slice()).toMatchObject({ hasFailed: false, hasMoreFailed: true });
  // The failure left the cursor alone, so this asks for the same page again and completes the 25.
  await load(false);
  expect(slice()).toMatchObject({ hasFailed: false, hasMoreFailed: false });
  expect(shown()[0]?.[1]?.split(' ')).toHaveLength(25);
});

test('a page that arrives after the list was reloaded is ignored', async () => {
  const { cloud, load, dispatch, waitUntilLoaded, shown, add } = await open(25);
  await load(true);
  const releasePage = cloud.switches.hold({ path: PATH });
  dispatch(actions.getNotifications(false));
  // Wait until the held request has reached the service. Otherwise the reload below might be the
  // one held back.
  await vi.waitFor(() => expect(cloud.getRequests(PATH)).toHaveLength(2));
  add('late', 0, true);
  dispatch(actions.getNotifications(true));
  await waitUntilLoaded();
  releasePage();
  // A full round trip after the release gives the late page time to arrive. Without it, the checks
  // could pass before there was anything to ignore.
  await fetch(`${cloud.url}/help`);
  expect(shown()[0]).toEqual(['New', 'late']);
  // The reloaded page is 'late' and `n1` to `n19`, and `n20` is kept from the earlier load, which
  // leaves 20 under 'Earlier'. Had the late page been merged, there would be 25.
  expect(shown()[1]?.[1]?.split(' ')).toHaveLength(20);
});

test('reloading adds new notifications above the loaded pages, and removes deleted ones', async () => {
  const { cloud, load, shown, add, asked } = await open(45, 1);
  await load(true);
  await load(false);
  add('late', 0, true);
  noticesOf(cloud).remove('n3');
  // The new first page is 'late', `n1`, `n2` and `n4` to `n20`. The saga keeps `n21` to `n40`,
  // which are older than its last entry, but drops `n3`: it is newer than `n20` and yet missing,
  // so it was deleted.
  await load(true);
  const rest = Array.from({ length: 40 }, (_, index) => `n${index + 1}`).filter((id) => !/^n[13]$/.test(id));
  expect(shown()).toEqual([
    ['New', 'late n1'],
    ['Earlier', rest.join(' ')],
  ]);
  // The reload kept older notifications and therefore the old cursor as well, so this continues
  // after `n40` instead of fetching `n21` to `n40` again.
  await load(false);
  expect(shown()[1]?.[1]).toMatch(/ n40 n41 n42 n43 n44 n45$/);
  expect(asked()).toHaveLength(4);
});

test('a deleted notification stays away, but returns if the service refuses the deletion', async () => {
  const { cloud, load, dispatch, shown, seen } = await open(3, 1);
  await load(true);
  dispatch(actions.deleteNotification('n1'));
  // Checked without waiting: the notification must disappear before the service has answered.
  expect(shown()).toEqual([['Earlier', 'n2 n3']]);
  await vi.waitFor(() => expect(seen).toContainEqual(actions.deleteNotificationSuccess('n1')));
  await load(true);
  expect(shown()).toEqual([['Earlier', 'n2 n3']]);

  // Without `times`, the refusal isn't limited to one request. It applies to DELETE only.
  cloud.switches.add({ path: PATH, method: 'DELETE', status: 400, code: 'BadRequest', message: 'No' });
  dispatch(actions.deleteNotification('n3'));
  expect(shown()).toEqual([['Earlier', 'n2']]);
  await vi.waitFor(() => expect(shown()).toEqual([['Earlier', 'n2 n3']]));
});

test('responses that arrive after signing out don’t bring notifications back', async () => {
  const { cloud, load, dispatch, shown, slice } = await open(2, 1);
  await load(true);
  // Holds exactly the two requests below, so the later DELETE is answered normally.
  const answer = cloud.switches.hold({ path: PATH, times: 2 });
  dispatch(actions.getNotifications(true));
  dispatch(actions.getNotificationCount());
  await vi.waitFor(() => expect(cloud.getRequests(PATH)).toHaveLength(3));
  // Ends the pending check for new notifications. Its answer would otherwise set `hasNew` to true,
  // because `n1` is still new.
  dispatch(actions.setNotificationHasNew(false));
  // Remember the user, so that the same one can sign in again straight away. The late responses
  // then meet a signed-in user, and must be dropped because of the sign-out in between.
  const { user } = getStore().getState().Auth;
  dispatch(authActionCreators.signOutUserSuccess());
  dispatch(authActionCreators.setUser(user));
  expect(slice()).toMatchObject({ notifications: [], loadingNotification: false });
  answer();
  // Wait for the response to a later request. The responses to the earlier requests have arrived by then.
  dispatch(actions.deleteNotification('n2'));
  await vi.waitFor(() => expect(slice().deletions).toEqual({ n2: 'done' }));
  expect(shown()).toEqual([]);
  expect(slice().hasNew).toBe(false);
});
