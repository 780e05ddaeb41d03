import type { CookingMethodSettings, OvenSession } from '@/state/device/cookReports';

// The oven's progress bar uses `useToafActiveCookProgress` instead.

/**
 * Returns the lengths of a planned cook's parts, in seconds. A part ends with an alert or with a cooking method. The
 * last part is the food's resting time, if there is one.
 */
export function getProgressSegments({ cookingMethods, restTime }: Plan): number[] | undefined {
  if (!cookingMethods?.[0]?.cooking_time) return undefined;
  const segments = cookingMethods.flatMap(({ cooking_time = 0, cooking_state_notifications = [] }) => {
    const timers = cooking_state_notifications.flatMap(({ timer }) => timer || []);
    const left = cooking_time - timers.reduce((sum, timer) => sum + timer, 0);
    return left > 0 ? [...timers, left] : timers;
  });
  return restTime ? [...segments, restTime] : segments;
}

/** Returns the index of the part that is running. */
export function getCurrentProgressIndex(session: OvenSession | undefined): number {
  const methods = session?.settings?.cooking_methods;
  if (!methods) return 0;
  const { method_id, state_notification: alert } = session;
  const place = methods.findIndex((method) => method.method_id === method_id);
  if (place < 0) return 0;
  const alertsOf = (index: number) => methods[index]?.cooking_state_notifications ?? [];
  let index = 0;
  if (alert) {
    const { notification_id, last_notification, is_running, remaining_time } = alert;
    const isRunning = !!is_running && remaining_time != null;
    const last = alertsOf(place).findLastIndex(
      ({ notification_id: id }) => id === last_notification || (isRunning && id === notification_id),
    );
    if (last >= 0) index = (remaining_time ?? 0) > 0 ? last : last + 1;
  }
  // Null means that all alerts of this method have been raised.
  if (alert === null) index = alertsOf(place).length;
  return place > 0 ? index + alertsOf(0).length + 1 : index;
}

interface Plan {
  cookingMethods: readonly CookingMethodSettings[] | undefined;
  restTime?: number;
}
