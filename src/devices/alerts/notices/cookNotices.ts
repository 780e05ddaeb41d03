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
import { guarded } from '@/state/access/guarded';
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
import type { CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { leaveReminder } from './leaveReminder';
import { localNotificationHub } from './localNotificationHub';
import { foreseeSteps } from './nextSteps';
import {
  getSessionNotificationContent,
  getSystemAlertNotificationContent,
  getTriggeredNotificationString,
  getWarningNotificationContent,
  type NoticeText,
  probeTitleSelector,
} from './noticeTexts';
import { planReminders } from './stepReminder';

/** An appliance repeats its warnings; a person is told again after this time. */
const REPEAT_MS = 5 * 60_000;
/** A reminder that is so near stays where it is. */
const SETTLED_MS = 5000;

interface Notice extends NoticeText {
  notificationId: string;
  isCritical?: boolean;
  sessionId?: SessionId;
}

/** `groupId` finds the notifications of a cook when it is over. */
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
    // The first warning can come before the cook is known.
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

/** Tells of a probe's warning or a hub's alert, and of the same one again only after a while. */
export const sendNotificationFromWarning = guarded(
  'sendNotificationFromWarning error',
  function* (warning: Warning) {
    if (!(yield* select(deviceSelector, warning))) return;
    const notice: Notice | undefined = yield* describeWarning(warning);
    if (!notice) return;
    const { notificationId } = notice;
    const now = Date.now();
    const last = localNotificationHub.getNotificationTimeStamp({ notificationId });
    if (isRecent(last, REPEAT_MS, now)) return;
    // At once, as the same warning may come over both links.
    localNotificationHub.addNotification({ notificationId, triggerTimeStamp: now });
    try {
      yield* call(displayNotification, notice);
    } catch (error) {
      localNotificationHub.removeNotification({ notificationId });
      throw error;
    }
  },
);

const titleOfCook = (state: RootState, { deviceId, probe_address: probeAddress }: CookProcess) =>
  probeTitleSelector(state, { deviceId, probeAddress });

interface Triggered {
  sessionId: SessionId;
  triggeredNotification: TriggeredNotification;
}

/** Tells of an alert rule of a cook that has fired. The cook may be over by then. */
export const sendLocalNotification = guarded(
  'sendLocalNotification error',
  function* ({ sessionId, triggeredNotification }: Triggered, process: CookProcess) {
    if (triggeredNotification.notification_id === undefined) return;
    const notificationId = String(triggeredNotification.notification_id);
    const find = (cookingStateNotifications: typeof process.session_notifications) =>
      getCookingNotification({ notificationId, cookingStateNotifications });
    const probeTitle = yield* select(titleOfCook, process);
    const { cooking_state_notifications: cookingStateNotifications, state_notification: current } = process;
    const stepRule = find(cookingStateNotifications);
    const isPast = isPastEvent({
      notificationId,
      currentId: current?.notification_id,
      cookingStateNotifications,
    });
    const ambientRule = find(process.session_notifications);
    const notice = stepRule
      ? getTriggeredNotificationString({
          description: stepRule.description,
          notificationCategory: stepRule.notification_category,
          category: process.type,
          // The hub also reminds of a step that it has called for in vain.
          cookingStage: triggeredNotification.is_reminder && !isPast ? 'pre' : 'during',
          probeTitle,
        })
      : ambientRule && getSessionNotificationContent(ambientRule, probeTitle);
    if (notice) yield* call(displayNotification, { ...notice, notificationId, sessionId });
  },
);

interface CalledFood {
  sessionId: SessionId;
  probeAddress: string | undefined;
}

/** Tells once more that food is to come off the heat. Its hub may have forgotten it. */
export const remindOfRemoval = guarded(
  'remindOfRemoval error',
  function* ({ sessionId, probeAddress }: CalledFood) {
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
 * What the phone's diary holds of each cook: reminders of its next steps until their ends, in ms, or none. What it holds from before
 * a restart, nobody knows.
 */
const diary = new Map<string, { ruleIds: string; variant: number; ends: number[] } | undefined>();
/** With each report the first reminder would come a little later. It moves when so much of its time is over. */
const KEPT_SHARE = 0.75;
/** Reminders stay where they are as long as the ends of the steps move by less. */
const MOVED_MS = 30_000;

/** The diary has one reminder of an id, so those that follow have ids of their own. */
const toReminderId = (id: string, index: number) => (index === 0 ? id : `${id}/${index}`);

async function findReminders(id: string): Promise<string[]> {
  const scheduled = await notifications.getScheduledIds();
  return scheduled.filter((other) => other === id || other.startsWith(`${id}/`));
}

interface PlannedStep {
  ruleId: string;
  reminders: ReturnType<typeof planReminders>;
}

/** The reminders of each step that is still to come, from a report that is so old. */
function* planSteps(session: HubSession, process: CookProcess, ageSec: number) {
  const planned: PlannedStep[] = [];
  /** Seconds from now until the step before is over. */
  let startSec = 0;
  for (const { rule, dueSec } of foreseeSteps(session, process)) {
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
        // The others name what is to be done, and this one what is over by then.
        instruction: isRest ? i18n.t('components:thermometer.step.serve') : category.description,
      }).map((reminder) => ({ ...reminder, delayInSeconds: before + reminder.delayInSeconds }));
      planned.push({ ruleId, reminders });
    }
    startSec = endSec ?? startSec;
  }
  return planned;
}

/**
 * Puts reminders of the cook's next steps in the phone's diary, which take the place of those before: nobody knows whether the phone
 * hears of the cook again before it is done. `ageSec` is how old the report is.
 */
export const scheduleNotificationFromSession = guarded(
  'Failed to schedule a reminder of a cook:',
  function* (session: HubSession, ageSec: number = 0) {
    const { session_id: sessionId, cooking_state_notification_id } = session;
    const { remaining_time: stepRemainingTime, remaining_cooking_time: totalRemainingTime } = session;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!process || !sessionId || !cooking_state_notification_id) return;
    // A step that waits for the heat or for somebody reports no time, which isn't the same as now.
    if (session.cooking_state_is_running !== undefined && !session.cooking_state_is_running) return;
    // The food is done, and nobody knows how long the rest takes.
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
    const hasRung =
      next.content.sendOnlyOnce && localNotificationHub.hasNotificationBeenTriggered(toKey(next), now);
    const isSettled = planned !== undefined && planned < now + SETTLED_MS;
    if (isSettled && planned > now) return;
    // When one has rung the next follows, but nobody is called again and again to a cook whose time isn't known.
    const isTold = hasRung || (isSettled && later.length === 0);

    const probeTitle = yield* select(titleOfCook, process);
    const id = String(sessionId);
    const last = later.at(-1) ?? next;
    const known = diary.get(id);
    const ruleIds = steps.map(({ ruleId }) => ruleId).join();
    const ends = steps.map(({ reminders }) => toTime(reminders.at(-1) ?? next));
    const isKept = (end: number, index: number) =>
      (isTold && index === 0) || Math.abs((known?.ends[index] ?? 0) - end) < MOVED_MS;
    const isSamePlan = known?.ruleIds === ruleIds && ends.every(isKept);
    const isNextKept =
      known?.variant === next.variant && !!planned && planned - now > KEPT_SHARE * (toTime(next) - now);
    if (isTold ? isSamePlan || laterSteps.length === 0 : isSamePlan && isNextKept) return;
    diary.set(id, { ruleIds, variant: next.variant, ends });
    const reminders = (isTold ? laterSteps : steps).flatMap((planned) => planned.reminders);
    const ids = reminders.map((_, index) => toReminderId(id, isTold ? index + 1 : index));
    try {
      for (const [index, { content, delayInSeconds }] of reminders.entries()) {
        yield* leaveReminder({
          // Several foods may cook at once.
          title: [content.title, probeTitle].filter(Boolean).join(' • '),
          body: content.body,
          options: {
            ...toOptions({ notificationId: ids[index] ?? id, sessionId }),
            delaySecond: delayInSeconds,
          },
        });
      }
    } catch (error) {
      diary.delete(id);
      throw error;
    }
    // The cook has ended meanwhile, or the cloud tells of it again.
    if (!diary.get(id)) return yield* call(cancelTriggerNotification, id);
    for (const reminder of isTold ? [] : [last, next]) {
      localNotificationHub.addNotification({ ...toKey(reminder), triggerTimeStamp: toTime(reminder) });
    }
    for (const old of yield* call(findReminders, id)) {
      if (!ids.includes(old)) yield* call(notifications.cancel, old);
    }
  },
);

/** The phone's diary goes by its clock, which somebody has set: what it holds comes at a wrong time, until it is planned anew. */
export function followClock(setBy: number): void {
  localNotificationHub.moveAll(setBy);
  for (const [id, planned] of diary) if (planned) diary.delete(id);
}

/** Withdraws a cook's reminders that are still to come. One that shows stays. */
export async function cancelTriggerNotification(id: string): Promise<void> {
  diary.set(id, undefined);
  try {
    for (const reminder of await findReminders(id)) await notifications.cancel(reminder);
  } catch (error) {
    workerLog.error('cancelTriggerNotification error', error);
  }
}

/** Takes a cook's reminder out of the phone's diary: the cloud tells of the cook again. */
export function* withdrawReminder(sessionId: SessionId) {
  const id = String(sessionId);
  if (diary.has(id) && !diary.get(id)) return;
  localNotificationHub.removePlanned(id, Date.now());
  yield* call(cancelTriggerNotification, id);
}

/** Takes the reminders of all cooks out of the phone's diary, which holds no others. */
export async function withdrawAllReminders(): Promise<void> {
  diary.clear();
  for (const id of await notifications.getScheduledIds()) await notifications.cancel(id);
}
