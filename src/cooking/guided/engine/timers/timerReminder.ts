import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { workerLog } from '@/base/log';
import { scheduleReminder } from '@/devices/alerts/notices/scheduleReminder';
import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import { deviceNameSelector } from '@/state/device/selectors';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { isTimerCurrentSelector } from '@/state/guidedCooking/recipeConnection';
import { currentDeviceIdSelector, guidedSessionSelector } from '@/state/guidedCooking/selectors';

interface Reminder {
  guidedId: string;
  timerId: string;
  /** Time until the notification, in ms. */
  duration: number;
}

const timerDone = {
  title: 'Timer Done!',
  body: 'The timer countdown has ended; please check on your food.',
};

/** Schedules a notification for the end of a timer. The phone shows it even if the app is closed. */
export function* scheduleTimerReminder(
  { guidedId, timerId, duration }: Reminder,
  data: Record<string, string> = {},
  text = timerDone,
): SagaGenerator<void> {
  const settings = yield* select(userNotificationSettingsSelector);
  if (settings?.cooking === false) return;
  yield* scheduleReminder({
    ...text,
    options: {
      notificationId: timerId,
      // Round up, so that the notification never comes before the timer's end.
      delaySecond: Math.ceil(duration / 1000),
      data: { ...data, groupId: guidedId },
    },
  });
}

function* readTimer({ guidedId, timerId }: Reminder): SagaGenerator<GuidedTimer | undefined> {
  return (yield* select(allTimersSelector))[guidedId]?.[timerId];
}

/** Returns the notification's texts. While the appliance is disconnected, it is unknown whether the food is done. */
function* getText(reminder: Reminder) {
  const { guidedId } = reminder;
  const timer = yield* readTimer(reminder);
  if (yield* select(isTimerCurrentSelector, { guidedId, timer })) return timerDone;
  const t = i18n.bind('common', 'lostCook');
  const deviceId = yield* select(currentDeviceIdSelector, { guidedId });
  const deviceName = (yield* select(deviceNameSelector, { deviceId })) || t('appliance');
  return { title: t('reminderTitle'), body: t('description', { deviceName }) };
}

export function* registerTimerNotification(reminder: Reminder): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, reminder);
  if (!session) return;
  const category = String(COOKING_CATEGORY.GUIDED_COOKING);
  yield* scheduleTimerReminder(reminder, { recipe_id: session.recipeId, category }, yield* getText(reminder));
  // Whether the timer was stopped before its notification had been scheduled. The notification is then cancelled.
  const isStopped = getReminderTime(yield* readTimer(reminder)) === undefined;
  if (isStopped) yield* call(notifications.cancel, reminder.timerId);
}

/**
 * Reschedules or removes a timer's notification after the timer has changed. If the timer has just ended, the phone may
 * not have shown the notification yet, so it stays until the timer is deleted.
 */
export function* rescheduleReminder(
  guidedId: string,
  timerId: string,
  before: GuidedTimer | undefined,
  after: GuidedTimer | undefined,
) {
  const [previous, time] = [getReminderTime(before), getReminderTime(after)];
  const hasRunOut = time === undefined && previous !== undefined && previous <= Date.now();
  if (after && (time === previous || hasRunOut)) return;
  try {
    if (time === undefined) yield* call(notifications.cancel, timerId);
    else yield* registerTimerNotification({ guidedId, timerId, duration: time - Date.now() });
  } catch (error) {
    workerLog.error('registerTimerNotification error', error);
  }
}
