/*
 * Checks how changes of settings travel from the user to a simulated appliance and back.
 * `openSettings` starts the app with one appliance and returns helpers that flip a setting, read
 * what the user would see and list the commands sent. What is shown combines the appliance's last
 * report with the changes still under way, so the tests compare the two at different moments:
 * before sending, after a refusal, after a lost response and after a time offline. The appliance
 * answers with real delays, so most checks wait for a condition.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { Errors } from '@/base/errors';
import { cookCommandSaga } from '@/devices/cooks/commands/cookCommandSaga';
import { deviceCommandSaga } from '@/devices/management/deviceCommandSaga';
import { commandCenterActionCreators, commandResponseKey } from '@/state/commandCenter/actions';
import { startAppWithAppliances } from '@/testing/startAppWithAppliances';
import { toasts } from '@/ui/design/toast/toasts';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import { HUB, OVEN } from '../../../simulator/services/appliances';
import { readSettings } from './applianceSettings';
import { getSettingChanges, getShownSettings } from './settingChanges';

// Opens the settings of a simulated appliance, which responds and reports with its usual delays. The tests use the
// app's real workers and connection.

vi.mock('@/platform/identity', () => ({ authService: { refreshToken: vi.fn() } }));
// The toasts are shared by the whole module. One left over from a test would still be returned by
// `getShown` in the next.
afterEach(() => toasts.hide());

async function openSettings(id: typeof OVEN | typeof HUB) {
  const app = await startAppWithAppliances({ owned: [id], families: [deviceCommandSaga, cookCommandSaga] });
  const changes = getSettingChanges(id);
  // Subscribing stands for having the settings open, and `leave` for closing them. The listener
  // does nothing because the tests read the snapshot themselves.
  const leave = changes.subscribe(() => undefined);
  // Wait until all commands have ended, because the next test has another store.
  onTestFinished(async () => {
    leave();
    await vi.waitUntil(() => Object.keys(changes.getSnapshot().sent).length === 0);
  });
  // Computed anew on each call, so it follows both the record in the store and the pending
  // changes.
  const readShown = () => getShownSettings(readSettings(app.record(id)), changes.getSnapshot());
  // The volume is undefined until the oven or hub has reported. A flag couldn't show this, because
  // `readSettings` turns a missing one into false.
  await vi.waitUntil(() => readShown().volume !== undefined);
  return {
    ...app,
    changes,
    leave,
    readShown,
    toggle: changes.flip,
    // Keeps only commands that change settings and shortens each topic to its last two parts, such
    // as `audio/update`. The list is in the order of sending.
    commands: () =>
      app.cloud.broker
        .getMessages('/update')
        .filter(({ topic }) => topic.includes('/cmd/oven/') || topic.includes('update-system'))
        .map(({ topic, body }) => [topic.split('/').slice(-2).join('/'), (body as { data: object }).data]),
  };
}

test('each setting is sent after its own delay, but not if the user has changed it back', async () => {
  const { cloud, changes, leave, readShown, toggle, commands } = await openSettings(OVEN);
  const oven = cloud.kitchen.find(OVEN) as Oven;
  toggle('haptic');
  toggle('haptic');
  toggle('mute');
  toggle('auto_dst');
  // Shown at once, before any command has gone out. Haptic was flipped twice and is back at its
  // first value, so only two commands are expected below, not three.
  expect(readShown()).toMatchObject({ mute: true, auto_dst: false, haptic: true });
  await vi.waitFor(() => expect(commands()).toHaveLength(2));
  // The oven hasn't responded or reported yet, but the app treats it as muted. So this unmutes it.
  toggle('mute');
  changes.set('volume', 40);
  // The settings are closed while the last two changes are still under way. Both must reach the
  // oven all the same.
  leave();
  await vi.waitFor(() => {
    expect(oven.groups).toMatchObject({ audio: { mute: 0, volume: 40 }, system: { auto_dst: 0 } });
  });
  // The volume was changed after the second flip of `mute`, but is sent before it. The commands
  // carry booleans, while the oven stores flags as 0 or 1.
  expect(commands()).toEqual([
    ['audio/update', { mute: true }],
    ['system/update', { auto_dst: false }],
    ['audio/update', { volume: 40 }],
    ['audio/update', { mute: false }],
  ]);
});

test('if somebody else changes the setting later, the app shows that, too', async () => {
  const { cloud, record, readShown, toggle } = await openSettings(OVEN);
  toggle('mute');
  // The app's own change must have been reported first. Otherwise the 0 below could be mistaken
  // for the state before it.
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(1));
  // Given to the oven directly, so the app learns of it only through the next report.
  cloud.kitchen.find(OVEN).take('audio/update', { mute: 0 }, () => undefined);
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(0));
  expect(readShown().mute).toBe(false);
});

// The title takes the first two entries of each row in order, so the kind of appliance is there
// only for the title.
test.each([
  ['oven', 'mute', OVEN],
  ['oven', 'haptic', OVEN],
  ['hub', 'mute', HUB],
] as const)('a change that the %s refuses is reverted, with one error message: %s', async (_, name, id) => {
  const { cloud, readShown, toggle } = await openSettings(id);
  const appliance = cloud.kitchen.find(id) as Oven | Hub;
  // Wait until the hub has received the key for its notifications, which the app sends first. Otherwise that command
  // would be refused.
  await vi.waitFor(() => expect(id === OVEN || appliance.owner.notification_key).toBeTruthy());
  const show = vi.spyOn(toasts, 'show');
  const before = readShown()[name];
  // Set just before the flip, so that the refusal hits this command and not an earlier one.
  appliance.nextCommand = 'refused';
  toggle(name);
  // The new value is shown before the refusal arrives. The wait below then sees it return to
  // `before`, whichever value that was.
  expect(readShown()[name]).toBe(!before);
  await vi.waitFor(() => expect(readShown()[name]).toBe(before));
  expect(show).toHaveBeenCalledOnce();
  expect(toasts.getShown()).toMatchObject({ text1: 'Failed to update', text2: 'Failed execution' });
});

test('a change has succeeded if the oven reports it, even if the response is lost', async () => {
  const { cloud, record, changes, dispatch, readShown, toggle } = await openSettings(OVEN);
  // Clearing the spy drops calls recorded earlier, so the last check counts only messages caused
  // by this change.
  const show = vi.spyOn(toasts, 'show').mockClear();
  cloud.kitchen.find(OVEN).nextCommand = 'late';
  toggle('mute');
  await vi.waitFor(() => expect(record(OVEN)?.audio?.mute).toBe(1));
  // The id has to be read before the dispatch, because the entry in `sent` is gone afterwards. It
  // is still there now, since the report alone doesn't end the command.
  const requestId = commandResponseKey(changes.getSnapshot().sent.mute?.requestId ?? '', OVEN);
  const status = { loading: false, data: null, error: Errors.RequestTimedOut.promiseError };
  // Plays the part of the timeout, so that the test needn't wait for a real one. The result is
  // checked right after it without waiting.
  dispatch(commandCenterActionCreators.addDeviceCommandResponse({ requestId, status }));
  expect(changes.getSnapshot().sent).toEqual({});
  expect(readShown().mute).toBe(true);
  expect(show).not.toHaveBeenCalled();
});

test('a change made while the oven is offline is sent later, if its settings are still open', async () => {
  const { cloud, record, readShown, changes, commands } = await openSettings(OVEN);
  const oven = cloud.kitchen.find(OVEN) as Oven;
  oven.setConnectivity({ isOnWifi: false });
  // The app must know that the oven is offline before the change is made, or it would send the
  // command as usual.
  await vi.waitFor(() => expect(record(OVEN)?.is_wifi_connected).toBeFalsy());
  // Fake time covers just the change and the second after it, so the timers it starts run at once.
  // Reconnecting needs the real clock again.
  vi.useFakeTimers();
  changes.set('timezone', -8);
  vi.advanceTimersByTime(1000);
  vi.useRealTimers();
  expect(commands()).toEqual([]);
  oven.setConnectivity({ isOnWifi: true });
  // Nothing sets the time zone a second time, so the value can only come from the change that was
  // held back. `leave` isn't called before the test ends, so the settings are still open.
  await vi.waitFor(() => expect(oven.groups.system).toMatchObject({ timezone: -8 }));
  expect(readShown().timezone).toBe(-8);
});
