import { call, select } from 'typed-redux-saga';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import { i18n } from '@/i18n/i18n';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import type { HubSession, SessionId, TriggeredNotification } from '@/state/device/cookReports';
import {
  deviceNameSelector,
  deviceSelector,
  modelNumberSelector,
  notificationCategorySelector,
} from '@/state/device/selectors';
import type { ApplianceAlert } from '@/state/globalError/types';
import { getCookingNotification, isPastEvent } from '@/state/process/readAlertRules';
import { uniqueProcessSelector } from '@/state/process/selectors';
import type { HubProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { localNotificationHub } from './localNotificationHub';
import { predictSteps } from './nextSteps';
import {
  getSessionNotificationContent,
  getSystemAlertNotificationContent,
  getTriggeredNotificationString,
  getWarningNotificationContent,
  type NoticeText,
  probeTitleSelector,
} from './noticeTexts';
import { scheduleReminder } from './scheduleReminder';
import { planReminders } from './stepReminder';

/** If an appliance repeats a warning, the user is notified again after this time at the earliest, in ms. */
const REPEAT_MS = 5 * 60_000;
/** A reminder that is due within this time, in ms, isn't rescheduled. */
const NO_RESCHEDULE_MS = 5000;

interface Notice extends NoticeText {
  notificationId: string;
  isCritical?: boolean;
  sessionId?: SessionId;
}

/** `groupId` identifies the notifications of a cook, so that they can be removed when it is over. */
const toOptions = ({ notificationId, isCritical = false, sessionId }: Omit<Notice, keyof NoticeText>) => ({
  notificationId,
  critical: isCritical,
  data: { groupId: String(sessionId ?? notificationId) },
});

const displayNotification = ({ title, body, ...rest }: Notice) =>
  Notification.show({ title, body, options: toOptions(rest) });

interface Warning {
  deviceId: string;
  globalError: ApplianceAlert;
}

function* describeWarning({ deviceId, globalError }: Warning) {
  const { operating_warning, system_component, system_alert, probe } = globalError;
  if (operating_warning !== undefined) {
    const sessionId = globalError.session_id as SessionId | undefined;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    // If the cook has no record yet, use the probe that the warning names. The first warning may arrive before the
    // record.
    const probeAddress = process?.probe_address || (globalError.probe_address as string | undefined);
    const content = getWarningNotificationContent(
      yield* select(probeTitleSelector, { deviceId, probeAddress }),
      Number(operating_warning),
    );
    const notificationId = `ow_${operating_warning}-${deviceId}-${sessionId ?? probeAddress}`;
    return content && { ...content, notificationId, sessionId };
  }
  const isHub = thermometerTypes.includes(yield* select(modelNumberSelector, { deviceId }));
  const content = getSystemAlertNotificationContent(globalError, {
    hubTitle: isHub ? yield* select(deviceNameSelector, { deviceId }) : undefined,
    probeTitle: yield* select(probeTitleSelector, { deviceId, probeAddress: probe?.address }),
  });
  const id = `sa_${system_component}_${system_alert}-${deviceId}`;
  return content && { ...content, notificationId: probe?.address ? `${id}-${probe.address}` : id };
}

/**
 * Shows a notification for a probe's warning or a hub's alert. If the appliance repeats it, the notification is shown
 * again only after `REPEAT_MS`.
 */
export const sendNotificationFromWarning = withErrorLogging(
  'sendNotificationFromWarning error',
  function* (warning: Warning) {
    if (!(yield* select(deviceSelector, warning))) return;
    const notice: Notice | undefined = yield* describeWarning(warning);
    if (!notice) return;
    const { notificationId } = notice;
    const now = Date.now();
    const last = localNotificationHub.getNotificationTimeStamp({ notificationId });
    if (isRecent(last, REPEAT_MS, now)) return;
    // Record the notification before it is shown. The same warning may arrive over Bluetooth and through the cloud.
    localNotificationHub.addNotification({ notificationId, triggerTimeStamp: now });
    try {
      yield* call(displayNotification, notice);
    } catch (error) {
      localNotificationHub.removeNotification({ notificationId });
      throw error;
    }
  },
);

const titleOfCook = (state: RootState, { deviceId, probe_address: probeAddress }: HubProcess) =>
  probeTitleSelector(state, { deviceId, probeAddress });

interface Triggered {
  sessionId: SessionId;
  triggeredNotification: TriggeredNotification;
}

/**
 * Shows a notification for an alert rule that has fired. Callers pass the cook's record, because the state may no
 * longer contain it.
 */
export const sendLocalNotification = withErrorLogging(
  'sendLocalNotification error',
  function* ({ sessionId, triggeredNotification }: Triggered, process: HubProcess) {
    if (triggeredNotification.notification_id === undefined) return;
    const notificationId = String(triggeredNotification.notification_id);
    const findRule = (cookingStateNotifications: typeof process.session_notifications) =>
      getCookingNotification({ notificationId, cookingStateNotifications });
    const probeTitle = yield* select(titleOfCook, process);
    const { cooking_state_notifications: cookingStateNotifications, state_notification: current } = process;
    const stepRule = findRule(cookingStateNotifications);
    const isPast = isPastEvent({
      notificationId,
      currentId: current?.notification_id,
      cookingStateNotifications,
    });
    const ambientRule = findRule(process.session_notifications);
    const notice = stepRule
      ? getTriggeredNotificationString({
          description: stepRule.description,
          notificationCategory: stepRule.notification_category,
          category: process.type,
          // Announce the step only if it is still to come. The hub also sends reminders of steps that are already due.
          cookingStage: triggeredNotification.is_reminder && !isPast ? 'pre' : 'during',
          probeTitle,
        })
      : ambientRule && getSessionNotificationContent(ambientRule, probeTitle);
    if (notice) yield* call(displayNotification, { ...notice, notificationId, sessionId });
  },
);

interface AlertedFood {
  sessionId: SessionId;
  probeAddress: string | undefined;
}

/** Reminds the user again to take food off the heat. The hub itself may have stopped alerting. */
export const remindOfRemoval = withErrorLogging(
  'remindOfRemoval error',
  function* ({ sessionId, probeAddress }: AlertedFood) {
    const notice = getTriggeredNotificationString({
      notificationCategory: Category.REMOVE_FROM_HEAT,
      category: COOKING_CATEGORY.MANUAL,
      cookingStage: 'during',
      probeTitle: yield* select(probeTitleSelector, { probeAddress }),
    });
    yield* call(displayNotification, { ...notice, notificationId: `heat-${sessionId}`, sessionId });
  },
);

/**
 * Scheduled reminders, keyed by the cook's id. `ends` contains the times in ms at which the next steps end. An
 * undefined entry means that the cook has no reminders. Without an entry, the phone may still have reminders from
 * before a restart of the app.
 */
const scheduledReminders = new Map<
  string,
  { ruleIds: string; variant: number; ends: number[] } | undefined
>();
/**
 * Decides whether a new report replaces a scheduled reminder. A reminder comes at half of the remaining time, so if
 * each report replaced it, it would come later and later. It therefore stays until its remaining delay is less than
 * this fraction of the delay that a new reminder would get.
 */
const MIN_DELAY_FRACTION = 0.75;
/** Scheduled reminders are replaced if the end of a step has moved by at least this time, in ms. */
const MOVED_MS = 30_000;

/** Each scheduled reminder needs its own id. The first one has the id of the cook. */
const toReminderId = (id: string, index: number) => (index === 0 ? id : `${id}/${index}`);

async function findReminders(id: string): Promise<string[]> {
  const scheduled = await notifications.getScheduledIds();
  return scheduled.filter((other) => other === id || other.startsWith(`${id}/`));
}

interface PlannedStep {
  ruleId: string;
  reminders: ReturnType<typeof planReminders>;
}

/** Returns the reminders of each step that is still to come. The report is `ageSec` seconds old. */
function* planSteps(session: HubSession, process: HubProcess, ageSec: number) {
  const planned: PlannedStep[] = [];
  /** Seconds from now until the previous step ends. */
  let startSec = 0;
  for (const { rule, dueSec } of predictSteps(session, process)) {
    const endSec = dueSec === undefined ? undefined : Math.round(dueSec - ageSec);
    if (endSec !== undefined && endSec < 0) continue;
    const { notification_id: ruleId, notification_category: number } = rule;
    const notificationCategory = number === undefined ? undefined : Number(number);
    const category = yield* select(notificationCategorySelector, { notificationCategory });
    const isRest = notificationCategory === Category.REST_TIME_COMPLETE;
    if (category?.description) {
      const before = startSec;
      const reminders = planReminders({
        stepRemainingTime: endSec === undefined ? undefined : endSec - before,
        totalRemainingTime: undefined,
        // The description of a step usually says what to do. That of the resting time only says what has ended, so use
        // "serve" instead.
        instruction: isRest ? i18n.t('components:thermometer.step.serve') : category.description,
      }).map((reminder) => ({ ...reminder, delayInSeconds: before + reminder.delayInSeconds }));
      planned.push({ ruleId, reminders });
    }
    startSec = endSec ?? startSec;
  }
  return planned;
}

/**
 * Schedules reminders of the cook's next steps, in place of the earlier ones. The phone may not receive another report
 * before the food is done. `ageSec` is the age of the report in seconds.
 */
export const scheduleNotificationFromSession = withErrorLogging(
  'Failed to schedule a reminder of a cook:',
  function* (session: HubSession, ageSec: number = 0) {
    const { session_id: sessionId, cooking_state_notification_id } = session;
    const { remaining_time: stepRemainingTime, remaining_cooking_time: totalRemainingTime } = session;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!process || !sessionId || !cooking_state_notification_id) return;
    // No reminder for a step that waits for heat or for the user. It has no remaining time yet, which would look as if
    // it were due now.
    if (session.cooking_state_is_running !== undefined && !session.cooking_state_is_running) return;
    // No reminder if the food is done and the resting time is unknown.
    if (totalRemainingTime === 0 && (stepRemainingTime ?? 0) >= VALID_COOK_TIME_LIMIT_SEC) return;

    const steps = yield* planSteps(session, process, ageSec);
    const [step, ...laterSteps] = steps;
    const [next, ...later] = step?.reminders ?? [];
    if (!step || !next) return;
    const now = Date.now();
    const toKey = ({ variant }: typeof next) => ({
      sessionId,
      cookingStateNotificationId: step.ruleId,
      variant,
    });
    const toTime = ({ delayInSeconds }: typeof next) => now + delayInSeconds * 1000;
    const planned = localNotificationHub.getNotificationTimeStamp(toKey(next));
    const hasAlertFired =
      next.content.sendOnlyOnce && localNotificationHub.hasNotificationBeenTriggered(toKey(next), now);
    const isDueSoonOrPast = planned !== undefined && planned < now + NO_RESCHEDULE_MS;
    if (isDueSoonOrPast && planned > now) return;
    // Whether the current step needs no more reminders. A step of unknown length gets only one.
    const needsNoReminder = hasAlertFired || (isDueSoonOrPast && later.length === 0);

    const probeTitle = yield* select(titleOfCook, process);
    const id = String(sessionId);
    const last = later.at(-1) ?? next;
    const known = scheduledReminders.get(id);
    const ruleIds = steps.map(({ ruleId }) => ruleId).join();
    const ends = steps.map(({ reminders }) => toTime(reminders.at(-1) ?? next));
    const isEndUnchanged = (end: number, index: number) =>
      (needsNoReminder && index === 0) || Math.abs((known?.ends[index] ?? 0) - end) < MOVED_MS;
    const isSamePlan = known?.ruleIds === ruleIds && ends.every(isEndUnchanged);
    const isNextReminderValid =
      known?.variant === next.variant &&
      !!planned &&
      planned - now > MIN_DELAY_FRACTION * (toTime(next) - now);
    if (needsNoReminder ? isSamePlan || laterSteps.length === 0 : isSamePlan && isNextReminderValid) return;
    scheduledReminders.set(id, { ruleIds, variant: next.variant, ends });
    const reminders = (needsNoReminder ? laterSteps : steps).flatMap((planned) => planned.reminders);
    const ids = reminders.map((_, index) => toReminderId(id, needsNoReminder ? index + 1 : index));
    try {
      for (const [index, { content, delayInSeconds }] of reminders.entries()) {
        yield* scheduleReminder({
          // Include the probe's name, because several cooks may run at the same time.
          title: [content.title, probeTitle].filter(Boolean).join(' • '),
          body: content.body,
          options: {
            ...toOptions({ notificationId: ids[index] ?? id, sessionId }),
            delaySecond: delayInSeconds,
          },
        });
      }
    } catch (error) {
      scheduledReminders.delete(id);
      throw error;
    }
    // Cancel the reminders if the cook has ended meanwhile, or if the cloud can send the cook's notifications again.
    if (!scheduledReminders.get(id)) return yield* call(cancelTriggerNotification, id);
    for (const reminder of needsNoReminder ? [] : [last, next]) {
      localNotificationHub.addNotification({ ...toKey(reminder), triggerTimeStamp: toTime(reminder) });
    }
    for (const old of yield* call(findReminders, id)) {
      if (!ids.includes(old)) yield* call(notifications.cancel, old);
    }
  },
);

/**
 * Call this when the phone's clock has been changed by `changeMs` ms. Scheduled reminders then fire at a wrong time, so
 * the next report schedules them again.
 */
export function handleClockChange(changeMs: number): void {
  localNotificationHub.moveAll(changeMs);
  for (const [id, planned] of scheduledReminders) if (planned) scheduledReminders.delete(id);
}

/** Cancels a cook's scheduled reminders. Reminders that are already shown stay. */
export async function cancelTriggerNotification(id: string): Promise<void> {
  scheduledReminders.set(id, undefined);
  try {
    for (const reminder of await findReminders(id)) await notifications.cancel(reminder);
  } catch (error) {
    workerLog.error('cancelTriggerNotification error', error);
  }
}

/** Cancels a cook's reminders because the cook has ended, or because the cloud can send notifications again. */
export function* cancelCookReminders(sessionId: SessionId) {
  const id = String(sessionId);
  if (scheduledReminders.has(id) && !scheduledReminders.get(id)) return;
  localNotificationHub.removePlanned(id, Date.now());
  yield* call(cancelTriggerNotification, id);
}

/** Cancels the reminders of all cooks. The app schedules no other notifications. */
export async function cancelAllReminders(): Promise<void> {
  scheduledReminders.clear();
  for (const id of await notifications.getScheduledIds()) await notifications.cancel(id);
}
