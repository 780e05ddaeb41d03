import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { workerLog } from '@/base/log';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { guidedSessionSelector } from '@/state/guidedCooking/selectors';

interface Reminder {
  guidedId: string;
  timerId: string;
  /** In ms. */
  duration: number;
}

/** The phone keeps it, so that it comes with the app closed too. */
export function* remindOfTimer(
  { guidedId, timerId, duration }: Reminder,
  data: Record<string, string> = {},
): SagaGenerator<void> {
  const settings = yield* select(userNotificationSettingsSelector);
  if (settings?.cooking === false) return;
  yield* call(Notification.show, {
    title: 'Timer Done!',
    body: 'The timer countdown has ended; please check on your food.',
    options: {
      scheduleNotification: true,
      notificationId: timerId,
      // Never before the end.
      delaySecond: Math.ceil(duration / 1000),
      data: { ...data, groupId: guidedId },
    },
  });
}

export function* registerTimerNotification(reminder: Reminder): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, reminder);
  if (!session) return;
  const category = String(COOKING_CATEGORY.GUIDED_COOKING);
  yield* remindOfTimer(reminder, { recipe_id: session.recipeId, category });
}

/** Moves a timer's reminder to where the timer now ends, or takes it back. */
export function* moveReminder(
  guidedId: string,
  timerId: string,
  before: GuidedTimer | undefined,
  after: GuidedTimer | undefined,
) {
  const time = getReminderTime(after);
  if (time === getReminderTime(before)) return;
  try {
    if (time === undefined) yield* call(notifications.cancel, timerId);
    else yield* registerTimerNotification({ guidedId, timerId, duration: time - Date.now() });
  } catch (error) {
    workerLog.error('registerTimerNotification error', error);
  }
}
