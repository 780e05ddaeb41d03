import { storage } from '@/platform/keyValue';
import type { LocalNotification } from './types';

const KEY = 'notifications/refused';

interface RefusedReminder extends LocalNotification {
  /** Time in ms at which the reminder is due. */
  time: number;
}

/**
 * Reminders that an iPhone doesn't schedule because the user doesn't allow notifications. The user may allow them
 * before the reminders are due.
 */
export const refusedReminders = {
  /** Returns the reminders that are due after `now`. */
  list(now: number): RefusedReminder[] {
    const reminders: RefusedReminder[] = JSON.parse(storage.getString(KEY) ?? '[]');
    return reminders.filter(({ time }) => time > now);
  },
  add(reminder: RefusedReminder, now: number): void {
    const others = this.list(now).filter(({ id }) => id !== reminder.id);
    storage.set(KEY, JSON.stringify([...others, reminder]));
  },
  remove(removedId: string, now: number): void {
    const reminders = this.list(now);
    const others = reminders.filter(({ id }) => id !== removedId);
    if (others.length < reminders.length) storage.set(KEY, JSON.stringify(others));
  },
};
