import type { NotificationRequestInput } from 'expo-notifications';
import { expect, onTestFinished, test, vi } from 'vitest';
import { notifications } from './index.ts';

/** What a phone has in its diary and on its screen, with the strictness of both systems. */
const phone = vi.hoisted(() => ({
  diary: new Map<string, number>(),
  shown: [] as string[],
  mayUseAlarms: false,
  /** The others come when it suits the phone. */
  alarms: new Set<string>(),
}));

vi.mock('expo-notifications', () => ({
  AndroidNotificationPriority: {},
  SchedulableTriggerInputTypes: { DATE: 'date' },
  setNotificationHandler() {},
  async scheduleNotificationAsync({ identifier = '', trigger }: NotificationRequestInput) {
    if (trigger && typeof trigger === 'object' && 'date' in trigger) {
      const time = Math.trunc(Number(trigger.date) / 1000) * 1000;
      if (time <= Date.now()) throw new Error('Failed to schedule notification');
      phone.diary.set(identifier, time);
      const isAlarm = phone.mayUseAlarms && 'delivery' in trigger && trigger.delivery === 'alarmClock';
      phone.alarms[isAlarm ? 'add' : 'delete'](identifier);
    } else phone.shown.push(identifier);
  },
  async cancelScheduledNotificationAsync(identifier: string) {
    phone.diary.delete(identifier);
  },
  getAllScheduledNotificationsAsync: async () =>
    [...phone.diary].map(([identifier, value]) => ({
      identifier,
      content: { title: identifier, body: null, data: {} },
      trigger: { type: 'date', value },
    })),
  getExactAlarmPermissionsAsync: async () => ({ granted: phone.mayUseAlarms }),
  async requestExactAlarmPermissionsAsync() {
    phone.mayUseAlarms = true;
    return { granted: true };
  },
}));

test('a reminder that is due takes the place of the one still to come', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const reminder = { id: 'steak', title: 'Flip it', body: '', data: {}, channelId: 'alerts' };
  await notifications.schedule(reminder, 60_000);
  expect(phone).toMatchObject({ diary: new Map([['steak', 60_000]]), shown: [] });
  await notifications.schedule(reminder, 1400);
  expect(phone).toMatchObject({ diary: new Map(), shown: ['steak'] });
});

test('reminders come at their time once the person lets the app set alarms, also those that wait already', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const reminder = { id: 'soup', title: 'Stir it', body: '', data: {}, channelId: 'alerts' };
  await notifications.schedule(reminder, 60_000);
  expect([await notifications.arePunctual(), phone.alarms.has('soup')]).toEqual([false, false]);
  await notifications.askForPunctuality();
  expect([await notifications.arePunctual(), phone.alarms.has('soup')]).toEqual([true, true]);
  expect(phone.diary.get('soup')).toBe(60_000);
  await notifications.schedule({ ...reminder, id: 'stew' }, 90_000);
  expect(phone.alarms.has('stew')).toBe(true);
});
