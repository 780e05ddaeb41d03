/*
 * Runs the phones' `index.ts` against a simulated notification library whose state is kept in
 * `phone`. The module starts following permissions as soon as it is loaded, so loading it again
 * after `vi.resetModules()` stands for a new start of the app. The tests share `phone` and the
 * module loaded first, so their order matters, and later tests reset the parts they need.
 */
import type { NotificationRequestInput } from 'expo-notifications';
import type * as ReactNative from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { notifications } from './index.ts';

/** Simulates the scheduled and visible notifications of a phone, with the restrictions of both systems. */
const phone = vi.hoisted(() => ({
  system: 'android',
  /** While this is false, an iPhone schedules nothing. */
  mayShow: true,
  diary: new Map<string, number>(),
  shown: [] as string[],
  mayUseAlarms: false,
  /** Notifications that appear exactly on time. Android may delay the others. */
  alarms: new Set<string>(),
  /** Notifications that the system will still show. Those that are only in `diary` never appear. */
  awaited: new Set<string>(),
  tellState: (_state: string) => {},
  // Called in the middle of scheduling, so that a test can act while the module is still working
  // through its list.
  onScheduled: (_id: string) => {},
}));

vi.mock('react-native', async (importOriginal) => {
  const original = await importOriginal<typeof ReactNative>();
  const Platform = { ...original.Platform };
  // A getter, because the tests change the system later. `index.ts` reads it once while loading,
  // so a change only takes effect after the module is loaded again.
  return { ...original, Platform: Object.defineProperty(Platform, 'OS', { get: () => phone.system }) };
});
vi.mock('@/platform/keyValue', () => {
  // Resetting the modules doesn't reset their mocks, so this map survives a simulated restart,
  // like a phone's storage.
  const stored = new Map<string, string>();
  const getString = (key: string) => stored.get(key);
  return { storage: { getString, set: (key: string, value: string) => stored.set(key, value) } };
});
vi.mock('@/platform/appState', () => ({
  onAppStateChange(listener: typeof phone.tellState) {
    // Chain the listeners, because `index.ts` adds two: one for the background tracker and one for
    // the permissions. Keeping only the latest would silence the first.
    const before = phone.tellState;
    phone.tellState = (state) => {
      before(state);
      listener(state);
    };
  },
}));

vi.mock('expo-notifications', () => ({
  AndroidNotificationPriority: {},
  SchedulableTriggerInputTypes: { DATE: 'date' },
  setNotificationHandler() {},
  async scheduleNotificationAsync({ identifier = '', trigger }: NotificationRequestInput) {
    // The call succeeds although nothing is scheduled, so the app can't learn of the refusal from
    // an error.
    if (phone.system === 'ios' && !phone.mayShow) return;
    if (trigger && typeof trigger === 'object' && 'date' in trigger) {
      // Drop fractions of a second, as iPhones do. At 1500, a time of 1900 becomes 1000, which is
      // past and therefore refused.
      const time = Math.trunc(Number(trigger.date) / 1000) * 1000;
      if (time <= Date.now()) throw new Error('Failed to schedule notification');
      phone.diary.set(identifier, time);
      phone.awaited.add(identifier);
      phone.onScheduled(identifier);
      const isAlarm = phone.mayUseAlarms && 'delivery' in trigger && trigger.delivery === 'alarmClock';
      // Scheduling again without the permission takes the exact alarm away, so `alarms` reflects
      // the latest call for each id.
      phone.alarms[isAlarm ? 'add' : 'delete'](identifier);
    } else phone.shown.push(identifier);
  },
  async cancelScheduledNotificationAsync(identifier: string) {
    phone.diary.delete(identifier);
    phone.awaited.delete(identifier);
  },
  // The list is a copy, so a reminder that is cancelled after this call is still in it. The
  // trigger needs a numeric `value` and a `channelId`, or `rescheduleAll` would skip it.
  getAllScheduledNotificationsAsync: async () =>
    [...phone.diary].map(([identifier, value]) => ({
      identifier,
      content: { title: identifier, body: null, data: {} },
      trigger: { type: 'date', value, channelId: 'alerts' },
    })),
  getPermissionsAsync: async () => ({ granted: phone.mayShow }),
  getExactAlarmPermissionsAsync: async () => ({ granted: phone.mayUseAlarms }),
  async requestExactAlarmPermissionsAsync() {
    phone.mayUseAlarms = true;
    return { granted: true };
  },
  async dismissNotificationAsync() {},
}));

test('a reminder that is due replaces the scheduled one', async () => {
  // Only the date is simulated. Real timers keep running, which `vi.waitFor` needs in the tests
  // below.
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const reminder = { id: 'steak', title: 'Flip it', body: '', data: {}, channelId: 'alerts' };
  await notifications.schedule(reminder, 60_000);
  expect(phone).toMatchObject({ diary: new Map([['steak', 60_000]]), shown: [] });
  // At 500, anything before 1500 counts as due. So 1400 cancels the entry for 60_000 and shows the
  // reminder at once.
  await notifications.schedule(reminder, 1400);
  expect(phone).toMatchObject({ diary: new Map(), shown: ['steak'] });
});

test('reminders are on time once the app may set alarms, including those already scheduled', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const reminder = { id: 'soup', title: 'Stir it', body: '', data: {}, channelId: 'alerts' };
  await notifications.schedule(reminder, 60_000);
  expect([await notifications.canUseExactAlarms(), phone.alarms.has('soup')]).toEqual([false, false]);
  // The module noted at its start that alarms were forbidden. The grant differs from that, so it
  // schedules the pending soup again, at its old time but now as an alarm.
  await notifications.requestExactAlarms();
  expect([await notifications.canUseExactAlarms(), phone.alarms.has('soup')]).toEqual([true, true]);
  expect(phone.diary.get('soup')).toBe(60_000);
  await notifications.schedule({ ...reminder, id: 'stew' }, 90_000);
  expect(phone.alarms.has('stew')).toBe(true);
});

test('pending reminders are scheduled again when the user allows or forbids alarms', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  Object.assign(phone, { diary: new Map(), shown: [], mayUseAlarms: false });
  const reminder = { title: 'Stir it', body: '', data: {}, channelId: 'alerts' };
  // The previous test left the module with alarms allowed. Let it notice that they are forbidden
  // again, or the grant below would look like no change and nothing would be rescheduled.
  phone.tellState('active');
  // The times are chosen for the restart at 4_500_000. Stock is then 4_440_000 late, more than the
  // limit of 3_600_000, and is dropped. Soup is 500_000 late and appears at once. Stew is still to
  // come.
  const times = { stock: 60_000, soup: 4_000_000, stew: 5_000_000, rice: 5_000_000 };
  for (const [id, time] of Object.entries(times)) await notifications.schedule({ ...reminder, id }, time);
  phone.tellState('background');
  phone.mayUseAlarms = true;
  // Cancel one reminder while the others are being scheduled, as when its cook ends at that moment.
  phone.onScheduled = (id) => void (id === 'stock' && notifications.cancel('rice'));
  phone.tellState('active');
  await vi.waitFor(() =>
    expect([...phone.alarms]).toEqual(expect.arrayContaining(['stock', 'soup', 'stew'])),
  );
  // The module read its list before rice was cancelled. It skips rice only because `cancel` added
  // the id to `changed`; otherwise the loop would bring the reminder back.
  expect(phone.diary.has('rice')).toBe(false);

  // Simulate that the user revokes the permission: Android ends the app and deletes its alarms.
  phone.mayUseAlarms = false;
  // The diary stays as it is: the library still lists the reminders, although the system won't
  // show them any more.
  phone.awaited.clear();
  vi.setSystemTime(4_500_000);
  // A fresh module doesn't know the earlier permission, so it reschedules everything, whether
  // alarms are allowed or not.
  vi.resetModules();
  await import('./index.ts');
  // Stew is the last entry in the diary, so stock and soup are dealt with by the time it is
  // awaited again.
  await vi.waitFor(() => expect([...phone.awaited]).toEqual(['stew']));
  expect(phone).toMatchObject({ shown: ['soup'], diary: new Map([['stew', 5_000_000]]) });
});

test('an iPhone gets the pending reminders once the user allows notifications', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  Object.assign(phone, { system: 'ios', mayShow: false, diary: new Map(), shown: [] });
  const start = async () => {
    vi.resetModules();
    // Detach the listeners of earlier starts. Otherwise the closed app would react to the state
    // changes too.
    phone.tellState = () => {};
    return (await import('./index.ts')).notifications;
  };
  const first = await start();
  const reminder = { title: 'Stir it', body: '', data: {}, channelId: 'alerts' };
  const times = { egg: 20_000, soup: 60_000, stew: 90_000, rice: 90_000 };
  for (const [id, time] of Object.entries(times)) await first.schedule({ ...reminder, id }, time);
  await first.cancel('rice');
  // The iPhone has scheduled nothing, yet the ids include the reminders that the app remembers for
  // later. Rice is missing because cancelling also forgets a remembered reminder.
  expect([phone.diary.size, await first.getScheduledIds()]).toEqual([0, ['egg', 'soup', 'stew']]);

  // Start the app again, as if it had been closed in the meantime.
  await start();
  // Egg was due at 20_000 and is now past, while soup and stew are still ahead. So two reminders
  // are expected in the diary.
  vi.setSystemTime(30_000);
  phone.mayShow = true;
  phone.tellState('active');
  await vi.waitFor(() => expect(phone.diary.size).toBe(2));
  expect([...phone.diary]).toEqual([
    ['soup', 60_000],
    ['stew', 90_000],
  ]);
  // Egg isn't shown late either: a remembered reminder whose time passed without permission is
  // left out.
  expect(phone.shown).toEqual([]);
});
