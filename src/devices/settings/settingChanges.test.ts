import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { openAppAtHome } from '@/testing/appAtHome';
import { toasts } from '@/ui/design/toast/toasts';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { HUB, OVEN } from '../../../simulator/services/appliances';
import { readSettings } from './applianceSettings';
import { getSettingChanges, getShown } from './settingChanges';

// The real workers and the real link, with appliances that answer and report in their own time.

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
afterEach(() => toasts.hide());

async function openSettings(id: typeof OVEN | typeof HUB) {
  const app = await openAppAtHome({ owned: [id], families: [deviceCommandSaga, cookCommandSaga] });
  const changes = getSettingChanges(id);
  const leave = changes.subscribe(() => undefined);
  // The next test has another store.
  onTestFinished(async () => {
    leave();
    await vi.waitUntil(() => Object.keys(changes.getSnapshot().sent).length === 0);
  });
  const readShown = () => getShown(readSettings(app.record(id)), changes.getSnapshot());
  await vi.waitUntil(() => readShown().volume !== undefined);
  return {
    ...app,
    changes,
    leave,
    readShown,
    toggle: changes.flip,
    commands: () =>
      app.cloud.broker
        .heard('/update')
        .filter(({ topic }) => topic.includes('/cmd/oven/') || topic.includes('update-system'))
        .map(({ topic, body }) => [topic.split('/').slice(-2).join('/'), (body as { data: object }).data]),
  };
}

test('each setting waits for itself, and one that comes back to what it was is not sent', async () => {
  const { cloud, changes, leave, readShown, toggle, commands } = await openSettings(OVEN);
  const oven = cloud.kitchen.find(OVEN) as Oven;
  toggle('haptic');
  toggle('haptic');
  toggle('mute');
  toggle('auto_dst');
  expect(readShown()).toMatchObject({ mute: true, auto_dst: false, haptic: true });
  await vi.waitFor(() => expect(commands()).toHaveLength(2));
  // Before the oven has answered or reported, it counts as muted.
  toggle('mute');
  changes.set('volume', 40);
  leave();
  await vi.waitFor(() => {
    expect(oven.groups).toMatchObject({ audio: { mute: 0, volume: 40 }, system: { auto_dst: 0 } });
  });
  expect(commands()).toEqual([
    ['audio/update', { mute: true }],
    ['system/update', { auto_dst: false }],
    ['audio/update', { volume: 40 }],
    ['audio/update', { mute: false }],
  ]);
});

test('what somebody else changes afterwards shows, too', async () => {
  const { cloud, record, readShown, toggle } = await openSettings(OVEN);
  toggle('mute');
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(1));
  cloud.kitchen.find(OVEN).take('audio/update', { mute: 0 }, () => undefined);
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(0));
  expect(readShown().mute).toBe(false);
});

test.each([
  ['oven', 'mute', OVEN],
  ['oven', 'haptic', OVEN],
  ['hub', 'mute', HUB],
] as const)('a change that the %s refuses goes back, and one toast says so: %s', async (_, name, id) => {
  const { cloud, readShown, toggle } = await openSettings(id);
  const appliance = cloud.kitchen.find(id) as Oven | Hub;
  // The app first tells a hub where to send its alerts.
  await vi.waitFor(() => expect(id === OVEN || appliance.owner.notification_key).toBeTruthy());
  const show = vi.spyOn(toasts, 'show');
  const before = readShown()[name];
  appliance.nextCommand = 'refused';
  toggle(name);
  expect(readShown()[name]).toBe(!before);
  await vi.waitFor(() => expect(readShown()[name]).toBe(before));
  expect(show).toHaveBeenCalledOnce();
  expect(toasts.getShown()).toMatchObject({ text1: 'Failed to update', text2: 'Failed execution' });
});

test('a change that the oven reports has not failed, even if its answer gets lost', async () => {
  const { cloud, record, changes, dispatch, readShown, toggle } = await openSettings(OVEN);
  const show = vi.spyOn(toasts, 'show').mockClear();
  cloud.kitchen.find(OVEN).nextCommand = 'late';
  toggle('mute');
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(1));
  const requestId = commandResponseKey(changes.getSnapshot().sent.mute?.requestId ?? '', OVEN);
  const status = { loading: false, data: null, error: Errors.RequestTimedOut.promiseError };
  dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
  expect(changes.getSnapshot().sent).toEqual({});
  expect(readShown().mute).toBe(true);
  expect(show).not.toHaveBeenCalled();
});

test('an oven that was away hears what was chosen meanwhile, as long as somebody looks at it', async () => {
  const { cloud, record, readShown, changes, commands } = await openSettings(OVEN);
  const oven = cloud.kitchen.find(OVEN) as Oven;
  oven.place({ isOnWifi: false });
  await vi.waitFor(() => expect(record(OVEN)?.is_wifi_connected).toBeFalsy());
  vi.useFakeTimers();
  changes.set('timezone', -8);
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect(commands()).toEqual([]);
  oven.place({ isOnWifi: true });
  await vi.waitFor(() => expect(oven.groups.system).toMatchObject({ timezone: -8 }));
  expect(readShown().timezone).toBe(-8);
});
