import { call, type SagaGenerator, select } from 'typed-redux-saga';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { workerLog } from '@/base/log';
import { leaveReminder } from '@/devices/alerts/notices/leaveReminder';
import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { userNotificationSettingsSelector } from '@/state/auth/selectors';
import { deviceNameSelector } from '@/state/device/selectors';
import { getReminderTime } from '@/state/globalTimer/reminderTime';
import { allTimersSelector } from '@/state/globalTimer/selectors';
import type { GuidedTimer } from '@/state/globalTimer/types';
import { isTimerHeardSelector } from '@/state/guidedCooking/heardRecipe';
import { currentDeviceIdSelector, guidedSessionSelector } from '@/state/guidedCooking/selectors';

interface Reminder {
  guidedId: string;
  timerId: string;
  /** In ms. */
  duration: number;
}

const timerDone = {
  title: 'Timer Done!',
  body: 'The timer countdown has ended; please check on your food.',
};

/** The phone keeps it, so that it comes with the app closed too. */
export function* remindOfTimer(
  { guidedId, timerId, duration }: Reminder,
  data: Record<string, string> = {},
  text = timerDone,
): SagaGenerator<void> {
  const settings = yield* select(userNotificationSettingsSelector);
  if (settings?.cooking === false) return;
  yield* leaveReminder({
    ...text,
    options: {
      notificationId: timerId,
      // Never before the end.
      delaySecond: Math.ceil(duration / 1000),
      data: { ...data, groupId: guidedId },
    },
  });
}

function* readTimer({ guidedId, timerId }: Reminder): SagaGenerator<GuidedTimer | undefined> {
  return (yield* select(allTimersSelector))[guidedId]?.[timerId];
}

/** Nobody knows whether food is done while its appliance isn't heard. */
function* getText(reminder: Reminder) {
  const { guidedId } = reminder;
  const timer = yield* readTimer(reminder);
  if (yield* select(isTimerHeardSelector, { guidedId, timer })) return timerDone;
  const t = i18n.bind('common', 'lostCook');
  const deviceId = yield* select(currentDeviceIdSelector, { guidedId });
  const deviceName = (yield* select(deviceNameSelector, { deviceId })) || t('appliance');
  return { title: t('reminderTitle'), body: t('description', { deviceName }) };
}

export function* registerTimerNotification(reminder: Reminder): SagaGenerator<void> {
  const session = yield* select(guidedSessionSelector, reminder);
  if (!session) return;
  const category = String(COOKING_CATEGORY.GUIDED_COOKING);
  yield* remindOfTimer(reminder, { recipe_id: session.recipeId, category }, yield* getText(reminder));
  // The timer was stopped meanwhile, and its reminder taken back before the phone had it.
  const isStopped = getReminderTime(yield* readTimer(reminder)) === undefined;
  if (isStopped) yield* call(notifications.cancel, reminder.timerId);
}

/**
 * Moves a timer's reminder to where the timer now ends, or takes it back. The worker or view that notes that a timer has run
 * out may do so before the phone tells of it: that stays until the timer is gone.
 */
export function* moveReminder(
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
