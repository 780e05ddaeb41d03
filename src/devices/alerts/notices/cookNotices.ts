import { call, select } from 'typed-redux-saga';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import { workerLog } from '@/base/log';
import { isRecent } from '@/base/time/isRecent';
import {
  getCookingNotification,
  getCookingNotificationCategory,
  isPastEvent,
} from '@/devices/cooks/readAlertRules';
import { notifications } from '@/platform/notifications';
import { Notification } from '@/platform/notifications/localChannel';
import { guarded } from '@/state/access/guarded';
import type { TriggeredNotification } from '@/state/bluetooth/types';
import type { HubSession, SessionId } from '@/state/device/cookReports';
import { accessoriesProbesSelector, probeSelector } from '@/state/device/probeSelectors';
import { deviceSelector, notificationCategorySelector } from '@/state/device/selectors';
import type { ApplianceAlert } from '@/state/globalError/types';
import { uniqueProcessSelector } from '@/state/process/selectors';
import { localNotificationHub } from './localNotificationHub';
import {
  getProbeTitle,
  getSessionNotificationContent,
  getSystemAlertNotificationContent,
  getTriggeredNotificationString,
  getWarningNotificationContent,
  type NoticeText,
} from './noticeTexts';
import { calculateScheduledNotificationParams } from './stepReminder';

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
      yield* select(probeSelector, { probeAddress }),
      Number(operating_warning),
    );
    const notificationId = `ow_${operating_warning}-${deviceId}-${sessionId ?? probeAddress}`;
    return content && { ...content, notificationId, sessionId };
  }
  const content = getSystemAlertNotificationContent(
    yield* select(deviceSelector, { deviceId }),
    yield* select(accessoriesProbesSelector),
    globalError,
  );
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

interface Triggered {
  sessionId: SessionId;
  triggeredNotification: TriggeredNotification;
}

/** Tells of an alert rule that has fired. */
export const sendLocalNotification = guarded(
  'sendLocalNotification error',
  function* ({ sessionId, triggeredNotification }: Triggered) {
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!process || triggeredNotification.notification_id === undefined) return;
    const notificationId = String(triggeredNotification.notification_id);
    const find = (cookingStateNotifications: typeof process.session_notifications) =>
      getCookingNotification({ notificationId, cookingStateNotifications });
    const probeTitle = getProbeTitle(
      yield* select(probeSelector, { probeAddress: process.probe_address ?? '' }),
    );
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

/** Cooks without a reminder in the phone's diary. What it holds from before a restart, nobody knows. */
const unplanned = new Set<string>();

/** Puts a reminder of the cook's next step in the phone's diary, which takes the place of the one before. */
export const scheduleNotificationFromSession = guarded(
  'Failed to schedule a reminder of a cook:',
  function* (session: HubSession) {
    const { session_id: sessionId, cooking_state_notification_id: ruleId } = session;
    const { remaining_time: stepRemainingTime, remaining_cooking_time: totalRemainingTime } = session;
    const process = yield* select(uniqueProcessSelector, { processId: sessionId });
    if (!process || !sessionId || !ruleId) return;
    // A step that waits for the heat or for somebody reports no time, which isn't the same as now.
    if (session.cooking_state_is_running !== undefined && !session.cooking_state_is_running) return;
    const number = getCookingNotificationCategory({
      notificationId: ruleId,
      cookingStateNotifications: process.cooking_state_notifications,
    });
    const notificationCategory = number === undefined ? undefined : Number(number);
    const category = yield* select(notificationCategorySelector, { notificationCategory });
    if (!category?.description) return;
    // The food is done, and nobody knows how long the rest takes.
    if (totalRemainingTime === 0 && (stepRemainingTime ?? 0) >= VALID_COOK_TIME_LIMIT_SEC) return;

    const { delayInSeconds, content, variant } = calculateScheduledNotificationParams({
      stepRemainingTime,
      totalRemainingTime,
      instruction: category.description,
    });
    const now = Date.now();
    const key = { sessionId, cookingStateNotificationId: ruleId, variant };
    const planned = localNotificationHub.getNotificationTimeStamp(key);
    if (content.sendOnlyOnce && localNotificationHub.hasNotificationBeenTriggered(key, now)) return;
    if (planned !== undefined && planned < now + SETTLED_MS) return;
    unplanned.delete(String(sessionId));
    yield* call(Notification.show, {
      title: content.title,
      body: content.body,
      options: {
        ...toOptions({ notificationId: String(sessionId), sessionId }),
        scheduleNotification: true,
        delaySecond: delayInSeconds,
      },
    });
    localNotificationHub.addNotification({ ...key, triggerTimeStamp: now + delayInSeconds * 1000 });
  },
);

/** Withdraws a notification that is still to come. One that shows stays. */
export async function cancelTriggerNotification(id: string): Promise<void> {
  try {
    if ((await notifications.getScheduledIds()).includes(id)) await notifications.cancel(id);
  } catch (error) {
    workerLog.error('cancelTriggerNotification error', error);
  }
}

/** Takes a cook's reminder out of the phone's diary: the cloud tells of the cook again. */
export function* withdrawReminder(sessionId: SessionId) {
  const id = String(sessionId);
  if (unplanned.has(id)) return;
  unplanned.add(id);
  localNotificationHub.removePlanned(id, Date.now());
  yield* call(cancelTriggerNotification, id);
}

/** Takes the reminders of all cooks out of the phone's diary, which holds no others. */
export async function withdrawAllReminders(): Promise<void> {
  for (const id of await notifications.getScheduledIds()) await notifications.cancel(id);
}
