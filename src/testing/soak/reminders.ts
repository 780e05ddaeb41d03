import { onTestFinished } from 'vitest';
import { monotonicClock } from '@/platform/monotonicClock';
import { notifications } from '@/platform/notifications';
import type { LocalNotification } from '@/platform/notifications/types';

/** A notification that is scheduled by the phone's clock. It also comes while the app is closed. */
export interface Reminder {
  notification: LocalNotification;
  time: number;
  /** Whether the phone has shown the reminder. That depends on the phone's clock, which may have been wrong. */
  hasFired: boolean;
  /** How far the phone's clock was ahead when it showed the reminder, in ms. */
  leadMs?: number;
}

/** Returns how far the phone's clock is ahead, in ms. */
export const getClockLeadMs = () => Date.now() - monotonicClock.now();

/** Records scheduled reminders, and those that the phone has shown. */
export function recordReminders() {
  const reminders = new Map<string, Reminder>();
  /** Shown reminders that `takeFired` hasn't returned yet. */
  const shownReminders: Reminder[] = [];
  function showDueReminders() {
    const dueReminders = [...reminders.values()].filter(
      ({ time, hasFired }) => time <= Date.now() && !hasFired,
    );
    for (const reminder of dueReminders)
      Object.assign(reminder, { hasFired: true, leadMs: getClockLeadMs() });
    shownReminders.push(...dueReminders);
  }
  const { schedule, cancel } = notifications;
  onTestFinished(() => void Object.assign(notifications, { schedule, cancel }));
  notifications.schedule = (notification, time) => {
    showDueReminders();
    reminders.set(notification.id, { notification, time, hasFired: false });
    return schedule(notification, time);
  };
  notifications.cancel = (id) => {
    // Show the reminders that are due before cancelling this one. The app cancels a timer's reminder when the appliance
    // continues, but the user may have received it before.
    showDueReminders();
    if (!reminders.get(id)?.hasFired) reminders.delete(id);
    return cancel(id);
  };
  return {
    find: (id: string) => reminders.get(id),
    listPending: () =>
      [...reminders].filter(([, { time, hasFired }]) => time > Date.now() && !hasFired).map(([id]) => id),
    /** Returns the reminders shown since the last call, even if they were cancelled afterwards. */
    takeFired(): Reminder[] {
      showDueReminders();
      return shownReminders.splice(0);
    },
  };
}
export type Reminders = ReturnType<typeof recordReminders>;
