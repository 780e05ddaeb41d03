import type { NotificationRequestInput } from 'expo-notifications';
import { expect, onTestFinished, test, vi } from 'vitest';
import { notifications } from './index.ts';

/** What a phone has in its diary and on its screen, with the strictness of both systems. */
const phone = vi.hoisted(() => ({ diary: new Map<string, number>(), shown: [] as string[] }));

vi.mock('expo-notifications', () => ({
  AndroidNotificationPriority: {},
  SchedulableTriggerInputTypes: { DATE: 'date' },
  setNotificationHandler() {},
  async scheduleNotificationAsync({ identifier = '', trigger }: NotificationRequestInput) {
    if (trigger && typeof trigger === 'object' && 'date' in trigger) {
      const time = Math.trunc(Number(trigger.date) / 1000) * 1000;
      if (time <= Date.now()) throw new Error('Failed to schedule notification');
      phone.diary.set(identifier, time);
    } else phone.shown.push(identifier);
  },
  async cancelScheduledNotificationAsync(identifier: string) {
    phone.diary.delete(identifier);
  },
}));

test('a reminder that is due takes the place of the one still to come', async () => {
  vi.useFakeTimers({ now: 500, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const reminder = { id: 'steak', title: 'Flip it', body: '', data: {}, channelId: 'alerts' };
  await notifications.schedule(reminder, 60_000);
  expect(phone).toEqual({ diary: new Map([['steak', 60_000]]), shown: [] });
  await notifications.schedule(reminder, 1400);
  expect(phone).toEqual({ diary: new Map(), shown: ['steak'] });
});
