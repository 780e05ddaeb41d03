/*
 * Runs the registration saga in a test store against a simulated cloud and checks which requests
 * reach the clients path. The first test starts the app repeatedly with one session: each start
 * creates a new store, while the stored client id and the cloud's record carry over. Its steps
 * build on each other, because every start is compared with what the previous ones have sent. The
 * second test starts with outdated phone data in the state and checks that only the current data
 * is sent.
 */
import { expect, test, vi } from 'vitest';
import { appSystemSaga } from '@/app/workers/appSystemSaga';
import { i18n } from '@/i18n/i18n';
import { liveActivities } from '@/platform/liveActivities';
import { phoneInfo } from '@/platform/phoneInfo';
import { appActionCreators } from '@/state/app/actions';
import type { PhoneInfo } from '@/state/app/types';
import { countryCodeSetting } from '@/state/settings/settings';
import { userClientActionCreators as actions } from '@/state/userClient/actions';
import { startSignedInCloud } from '@/testing/signedInCloud';
import { startTestStore } from '@/testing/testStore';
import { userClientSaga } from './userClient';

test('this phone is registered once, and its registration is updated when something has changed', async () => {
  const { cloud, user, issueToken } = await startSignedInCloud();
  const session = { ...user, token: issueToken(), expires_at: Date.now() + 60_000 };
  // The list grows over the whole test, so the later checks skip what earlier starts have sent:
  // after GET, POST and GET, `slice(3)` leaves the requests of the next start.
  const requests = () => cloud.getRequests('/users/clients').map(({ method }) => method);

  async function start(version: string, fcmToken: string) {
    const app = startTestStore({
      families: [userClientSaga],
      state: { Auth: { user: session }, Notification: { fcmToken }, App: { notificationEnabled: true } },
    });
    app.dispatch(actions.handleUserClients());
    // Set the phone's data only now. They may also be missing in the app when the registration starts.
    const deviceInfo = { UNIQUE_ID: 'phone', APP_VERSION: version, IS_TABLET: true };
    app.dispatch({ type: 'APP_SET_STATE', payload: { deviceInfo } });
    // On the first start, the id appears after the POST. On later starts, it is restored from the
    // storage before the GET, so the requests need a wait of their own.
    await vi.waitFor(() => expect(app.getState().UserClient.clientId).not.toBe(''));
    return app.getState().UserClient.clientId;
  }

  const clientId = await start('1.0.0', 'push');
  // The GET finds no client for this phone, so the saga creates one.
  expect(requests()).toEqual(['GET', 'POST']);
  expect(JSON.parse(cloud.getRequests('/users/clients').at(-1)?.body ?? '')).toMatchObject({
    device_id: 'phone',
    is_tablet: true,
    notification_token: 'push',
  });

  expect(await start('1.0.0', 'push')).toBe(clientId);
  await vi.waitFor(() => expect(requests()).toEqual(['GET', 'POST', 'GET']));

  expect(await start('1.1.0', 'push')).toBe(clientId);
  await vi.waitFor(() => expect(requests().slice(3)).toEqual(['GET', 'PATCH']));
  expect(await start('1.1.0', 'other')).toBe(clientId);
  await vi.waitFor(() => expect(requests().slice(5)).toEqual(['GET', 'PATCH']));

  // The mock stays in place for the following starts. A missing start token doesn't count as a
  // change, so this is the first start on which it leads to a PATCH.
  vi.spyOn(liveActivities, 'getPushToStartToken').mockReturnValue('start');
  expect(await start('1.1.0', 'other')).toBe(clientId);
  await vi.waitFor(() => expect(requests().slice(7)).toEqual(['GET', 'PATCH']));
  expect(JSON.parse(cloud.getRequests('/users/clients').at(-1)?.body ?? '')).toMatchObject({
    notification_token: 'other',
    push_to_start_token: 'start',
  });

  // The new language is sent to the cloud. Otherwise its messages would keep the previous one.
  vi.spyOn(i18n, 'language', 'get').mockReturnValue('fr-CA');
  expect(await start('1.1.0', 'other')).toBe(clientId);
  await vi.waitFor(() => expect(requests().slice(9)).toEqual(['GET', 'PATCH']));
  expect(JSON.parse(cloud.getRequests('/users/clients').at(-1)?.body ?? '')).toMatchObject({
    language_code: 'fr-CA',
  });
  countryCodeSetting.setSetting('GB');
  expect(await start('1.1.0', 'other')).toBe(clientId);
  await vi.waitFor(() => expect(requests().slice(11)).toEqual(['GET', 'PATCH']));
  expect(await start('1.1.0', 'other')).toBe(clientId);
  // The region was sent by the previous start, so the record matches and no PATCH follows the GET.
  await vi.waitFor(() => expect(requests().slice(13)).toEqual(['GET']));

  // Without a network, the phone keeps its client id. Cooks that are started now can then still alert this phone later.
  cloud.switches.add({ path: '/users', silence: 'drop' });
  // No answer can supply the id here, so it has to come from the storage.
  expect(await start('1.1.0', 'other')).toBe(clientId);
});

test("after an app update or a move to another phone, the stored data about the phone isn't used for the registration", async () => {
  const { cloud, user, issueToken } = await startSignedInCloud();
  const session = { ...user, token: issueToken(), expires_at: Date.now() + 60_000 };
  // A GET has no body and adds nothing to the list, which leaves just the registrations.
  const getSentClients = () =>
    cloud.getRequests('/users/clients').flatMap(({ body }) => (body ? JSON.parse(body) : []));
  const start = (stored: PhoneInfo) => {
    const app = startTestStore({
      families: [userClientSaga, appSystemSaga],
      state: { Auth: { user: session }, App: { deviceInfo: stored, notificationEnabled: true } },
    });
    // This has to come before the registration: `getPhoneInfo` accepts any id that isn't empty, so
    // an `old` still in the state would be sent.
    app.dispatch(appActionCreators.loadDeviceInfo());
    app.dispatch(actions.handleUserClients());
    return app;
  };
  vi.spyOn(phoneInfo.properties, 'getVersion').mockReturnValue('1.1.0');
  vi.spyOn(phoneInfo.properties, 'getUniqueId').mockResolvedValue('new');
  const app = start({ UNIQUE_ID: 'old', APP_VERSION: '1.0.0' });
  await vi.waitFor(() => expect(app.getState().UserClient.clientId).not.toBe(''));
  // The list must have exactly one entry, so a registration with the old data fails the test even
  // if a correct one follows.
  expect(getSentClients()).toEqual([expect.objectContaining({ device_id: 'new', app_version: '1.1.0' })]);
});
