import { onTestFinished } from 'vitest';
import { monotonicClock } from '@/platform/monotonicClock';
import { notifications } from '@/platform/notifications';
import type { LocalNotification } from '@/platform/notifications/types';

/** Something that the phone tells at a time of its own clock, whether the app runs or not. */
export interface Reminder {
  notification: LocalNotification;
  time: number;
  /** The phone's clock has shown that time, though it may have been wrong. */
  hasRung: boolean;
  /** By how much it was ahead then, in ms. */
  leadMs?: number;
}

/** By how much the phone's clock is ahead. */
export const readLead = () => Date.now() - monotonicClock.now();

/** Keeps what the phone still has to remind people of, and what it has reminded them of. */
export function keepReminders() {
  const kept = new Map<string, Reminder>();
  /** Those that nobody has asked for yet. */
  const rung: Reminder[] = [];
  function letRing() {
    const due = [...kept.values()].filter(({ time, hasRung }) => time <= Date.now() && !hasRung);
    for (const reminder of due) Object.assign(reminder, { hasRung: true, leadMs: readLead() });
    rung.push(...due);
  }
  const { schedule, cancel } = notifications;
  onTestFinished(() => void Object.assign(notifications, { schedule, cancel }));
  notifications.schedule = (notification, time) => {
    letRing();
    kept.set(notification.id, { notification, time, hasRung: false });
    return schedule(notification, time);
  };
  notifications.cancel = (id) => {
    // The app takes a timer's reminder back as soon as the appliance has gone on, and people have heard it all the same.
    letRing();
    if (!kept.get(id)?.hasRung) kept.delete(id);
    return cancel(id);
  };
  return {
    find: (id: string) => kept.get(id),
    /** Those that are still to come, by their ids. */
    listOpen: () =>
      [...kept].filter(([, { time, hasRung }]) => time > Date.now() && !hasRung).map(([id]) => id),
    /** Gives those whose time has come since the last time, also when they were taken back meanwhile. */
    ring(): Reminder[] {
      letRing();
      return rung.splice(0);
    },
  };
}
export type Reminders = ReturnType<typeof keepReminders>;
