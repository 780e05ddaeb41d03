import { storage } from '@/platform/keyValue';
import type { LocalNotification } from './types';

const KEY = 'notifications/refused';

interface RefusedReminder extends LocalNotification {
  /** In ms. */
  time: number;
}

/** What an iPhone would forget, as the person lets the app show nothing. They may change their mind before it is due. */
export const refusedReminders = {
  /** Those that come after `now`. */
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
