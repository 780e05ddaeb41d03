/*
 * Checks the app's platform modules for permissions, region, push messages and notifications
 * against a running simulator. Each test sets the phone's state through the simulator's control
 * and then imports the module under test, which connects to the address set before the test.
 * Results that depend on the socket are awaited with waitFor.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type Simulator, startSimulator } from '../server.ts';

let simulator: Simulator;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  // The reset must come before the config import. The modules that a test imports later then share
  // this config object and find the simulator's address in it.
  vi.resetModules();
  const { config } = await import('@/base/config');
  config.PHONE_WORLD_URL = `${simulator.url.replace('http', 'ws')}/phone`;
});

afterEach(() => simulator.stop());

test('the first query of a permission already returns its simulated state', async () => {
  // Only two permissions are set. CAMERA stays unset and is expected to count as granted.
  simulator.control.phones.change('permissions', { notifications: 'denied', bluetooth_scan: 'blocked' });
  const { check, checkNotifications } = await import('@/platform/permissions');
  expect(await checkNotifications()).toEqual({ status: 'denied', settings: {} });
  expect(await check('android.permission.BLUETOOTH_SCAN')).toBe('blocked');
  expect(await check('android.permission.CAMERA')).toBe('granted');
});

test('a reloaded app has the region of the simulated phone from its start', async () => {
  simulator.control.phones.change('language', { languageTag: 'en-GB', regionCode: 'GB' });
  const { storage } = await import('@/platform/keyValue');
  const { localeService } = await import('@/platform/locale');
  await vi.waitFor(() => expect(localeService.getCountry()).toBe('GB'));

  // Stands for a reload: modules start anew, but the mock hands them the storage of the first run.
  // The region is then read without waiting, so it has to come from that storage rather than from
  // an event.
  vi.resetModules();
  vi.doMock('@/platform/keyValue', () => ({ storage }));
  // Resetting modules doesn't remove mocks, so without this later tests would get this test's
  // storage.
  onTestFinished(() => void vi.doUnmock('@/platform/keyValue'));
  expect((await import('@/platform/locale')).localeService.getCountry()).toBe('GB');
});

test('a push message reaches the right phone and the listener for its kind', async () => {
  const { phones } = simulator.control;
  // A launch is a lasting state. It is kept and sent on connection, although no phone is connected
  // yet.
  phones.change('launch', { kind: 'push', title: 'Invitation', data: { type: 'device_sharing' } });
  const { push } = await import('@/platform/push');
  const received: unknown[] = [];
  push.onMessage(({ notification }) => received.push(['foreground', notification?.title]));
  push.onMessageOpened(({ data }) => received.push(['opened', data.url]));
  push.setBackgroundHandler(async ({ notification }) => void received.push(['background', notification]));
  expect(await push.getLaunchMessage()).toMatchObject({ data: { type: 'device_sharing' } });

  phones.change('push', { title: 'Done', threadId: 'cook 1' });
  phones.change('push', { title: 'Look', data: { url: 'torvel://' }, isOpened: true });
  phones.change('appState', { state: 'background' });
  // From here on, push messages wait in the simulator. The change to wifi releases them in their
  // order, and by then the app is in the background.
  phones.change('network', { type: 'none', isInternetReachable: false });
  // Without a title there is no notification to show, hence the undefined in the expected
  // background entry.
  phones.change('push', { data: { silent: 'yes' }, to: await push.getToken() });
  phones.change('push', { title: 'For somebody else', to: 'another phone' });
  phones.change('network', { type: 'wifi', isInternetReachable: true });
  await vi.waitFor(() =>
    expect(received).toEqual([
      ['foreground', 'Done'],
      ['opened', 'torvel://'],
      ['background', undefined],
    ]),
  );
});

test('a notification is shown at its time, replaced by its id and closed by a tap', async () => {
  const { phones } = simulator.control;
  const { notifications } = await import('@/platform/notifications');
  const notification = {
    id: 'cook 1',
    title: 'Soon',
    body: '',
    data: { groupId: 'cook 1' },
    channelId: 'one',
  };
  const pressed = vi.fn();
  notifications.onForegroundPress(pressed);
  notifications.onBackgroundPress(() => pressed('background'));

  await notifications.schedule(notification, Date.now() + 60_000);
  expect(await notifications.getScheduledIds()).toEqual(['cook 1']);
  // The same id replaces the notification that was due in a minute. The single event expected
  // below shows that "Soon" was never displayed.
  await notifications.schedule({ ...notification, title: 'Now' }, Date.now());
  await vi.waitFor(async () => expect(await notifications.getDisplayed()).toHaveLength(1));
  expect(await notifications.getScheduledIds()).toEqual([]);
  await vi.waitFor(() =>
    expect(phones.getEvents('notification')).toMatchObject([{ data: { id: 'cook 1', title: 'Now' } }]),
  );

  // The event carries only the id, yet the listener has to receive the whole notification, and
  // just once: the background handler stays silent.
  phones.change('notificationPress', { id: 'cook 1' });
  await vi.waitFor(() => expect(pressed).toHaveBeenCalledExactlyOnceWith({ ...notification, title: 'Now' }));
  expect(await notifications.getDisplayed()).toEqual([]);
});
