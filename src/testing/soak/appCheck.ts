import { vi } from 'vitest';
import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { deviceIsStop } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { ON_HEAT_MIN_AIR_TEMPERATURE } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as NotificationCategory } from '@/base/catalogue/notificationCategories';
import { notifications } from '@/platform/notifications';
import type { LocalNotification } from '@/platform/notifications/types';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { pendingAlertsSelector } from '@/state/bluetooth/selectors';
import { deviceActionCreators } from '@/state/device/actions';
import { isCloudReachable } from '@/state/device/reachability';
import { isWifiConnectedSelector } from '@/state/device/selectors';
import { globalTimerActions } from '@/state/globalTimer/actions';
import type { GuidedSession } from '@/state/guidedCooking/types';
import { isDocumentCook } from '@/state/guidedCookingV2/record';
import { netInfoSelector } from '@/state/network/selectors';
import { processActionCreators } from '@/state/process/actions';
import { findFalseAlert } from '@/state/process/hubAlerts';
import { wifiActionCreators } from '@/state/wifi/actions';
import { ClientStatus } from '@/state/wifi/types';
import type { Hub } from '../../../simulator/appliances/hub/hub';
import { historyOf } from '../../../simulator/services/userActivity';
import { createCountdownCheck } from './countdowns';
import type { Home } from './homeSimulation';
import type { SentCommand } from './kitchenUser';
import { createOutcomeCheck } from './outcomes';
import { getRuleTemperature } from './places';
import type { Reminders } from './reminders';
import { ALERT_TRUST_MS, createRepeatAlertCheck } from './repeatAlerts';

/**
 * A hub's alert, with everything that decides whether the phone must show it. Unless stated otherwise, members describe
 * the moment of the alert.
 */
interface Alert {
  at: number;
  deviceId: string;
  sessionId: string;
  ruleId: string;
  /** Whether the cloud could notify the phone: the hub and the phone were both online. */
  isSentByCloud: boolean;
  /** Whether the app left the alert to the cloud, because the hub and the phone seemed to be online. */
  isLeftToCloud: boolean;
  isReceivedByPhone: boolean;
  /** Whether the phone couldn't receive the hub by Bluetooth, or had only just reconnected to it. */
  isOutOfReach: boolean;
  /** Whether the phone still doesn't know the alert's text, which it needs for a notification. */
  hasNoText: boolean;
  /**
   * Whether the alert needs no notification any more: somebody has ended the cook or done what the alert asks for, or
   * the hub has lost the cook.
   */
  isOver: boolean;
  /** Whether the alert is about the food, not about the air around it. */
  isStep: boolean;
  /**
   * Whether the alert was out of date before the phone knew that the cloud wouldn't report it: somebody had done what
   * the alert asks for, or the app had replaced its rule. The phone needn't show the alert then.
   */
  isOvertaken?: boolean;
  /**
   * Whether the hub was online again before the phone could notice that it had been offline. The phone needn't show the
   * alert then.
   */
  isSoonBackOnline?: boolean;
  /** Whether the user had just ended the cook. The phone then shows the alert only if the cook couldn't be ended. */
  isUnwanted: boolean;
  /** Whether the phone has decided to show the alert, and is only waiting for its text. */
  isPending?: boolean;
  /** Whether the phone switched off before storing that it had shown the alert. It may show the alert again then. */
  mayShowAgain?: boolean;
  /** Number of reminders from the hub. It repeats an alert until somebody does what it asks for. */
  reminderCount: number;
}

interface Warning {
  at: number;
  /** Id of the warning's notification. */
  id: string;
}
const WARNING_REPEAT_MS = 5 * 60_000;
/**
 * Air temperature in °F from which the app must warn that a probe isn't in food. In cooler air, the app's latest report
 * may still contain cold air.
 */
const SURELY_HOT = 200;

/** Longest time until the phone has reconnected to a hub that is back in range. */
const RECONNECT_LIMIT_MS = 90_000;
/** After connecting, the app may need this long to request the hub's alerts. */
const SETUP_LIMIT_MS = 10_000;

/** The phone may need this long to find out whether the cloud has received an alert. */
const CLOUD_RESPONSE_MS = 10_000;

const timeOf = (at: number) => new Date(at).toISOString().slice(11, 19);
const keyOf = (deviceId: unknown, requestId: unknown) => `${requestId} ${deviceId}`;

/** Checks run every second. A longer gap than this means that the phone was asleep. */
const WATCH_MS = 2000;
/** Age from which a reading mustn't look current in the app. Ovens report less often than hubs. */
const OLD_READING_MS = { hub: 45_000, oven: 100_000 };

/**
 * Highest number of Redux actions for one report: the app decodes, compares and stores it. More actions indicate an
 * endless loop.
 */
const ACTIONS_A_REPORT = 12;

interface AlertRule {
  notification_id?: unknown;
  condition?: object | null;
}
const hasSession = ({ connectedDevices = {} }: GuidedSession, id: string) =>
  Object.values(connectedDevices).some(({ sessionId }) => String(sessionId) === id);

/** Records what the app and the appliances do. Returns functions that list what the app has done wrong. */
export function createAppCheck(home: Home, reminders: Reminders) {
  const { getState, hubs, ovens, cookers, cloud, sentRequests, bluetoothValues, now: readClock } = home;
  const outcomes = new Map<string, Set<'failed' | 'done'>>();
  const alerts: Alert[] = [];
  const warnings: Warning[] = [];
  const shown: { at: number; notification: LocalNotification; leftToCloud: string[] }[] = [];
  const lastObstacle = new Map<Hub, number>();
  const connectedAt = new Map<Hub, number>();
  /**
   * Ids of the cooks that ran while the phone wasn't connected to their hub. The food may have been done meanwhile. A
   * cook is removed when the phone sees its probe in food again.
   */
  const unfollowed = new Set<string>();
  /** When an old reading of an appliance first looked current, by the appliance's id. */
  const misleadingSince = new Map<string, number>();
  /** When the app began to show an appliance as connected through the cloud, by the appliance's id. */
  const trustedSince = new Map<string, number>();
  /**
   * When the app began to show a cook, by the cook's id. Older readings of the cook count as taken at this time: if the
   * user couldn't end a cook, it is shown again with its old readings.
   */
  const shownSince = new Map<string, number>();
  let watchedAt = 0;
  /** The latest alert about the food, by the cook's id. */
  const lastFoodAlerts = new Map<string, Alert>();
  const knownTwice = new Set<string>();
  /**
   * Ids of the cooks that a slow service was still storing when the phone switched off. The app sends them again, so
   * they may be in the history twice.
   */
  const sentTwice = new Set<string>();
  const countdowns = createCountdownCheck(home);
  const outcomeCheck = createOutcomeCheck(home);
  const repeatAlertCheck = createRepeatAlertCheck(home);
  const earlyReminders: string[] = [];

  const { display } = notifications;
  vi.spyOn(notifications, 'display').mockImplementation((notification) => {
    console.log('The phone tells:', notification.id, notification.data.groupId);
    shown.push({
      at: readClock(),
      notification,
      leftToCloud: hubs.filter(isLeftToCloud).map(({ id }) => id),
    });
    return display(notification);
  });
  const endings = hubs.map((hub) => vi.spyOn(hub, 'endSession'));
  for (const hub of hubs) {
    hub.listen((voice) => {
      if (voice.type !== 'event') return;
      recordAlert(hub, voice.data);
      recordWarning(hub, voice.data);
    });
  }

  /** Ids of the cooks whose hub has sent a false alert: its probe measured hot air, not the food. */
  const falseAlertCookIds = new Set<string>();
  home.onAction((action) => {
    if (!processActionCreators.updateUniqueProcess.match(action)) return;
    const id = String(action.payload.sessionId);
    if (findFalseAlert(getState().Process.uniqueProcesses[id] ?? {})) falseAlertCookIds.add(id);
  });

  // Forget an old command with the same id. Ids are random, so one of thousands may occur twice.
  home.onUserAction(({ payload }) => {
    const { deviceId, requestId } = (payload ?? {}) as Record<string, unknown>;
    if (requestId) outcomes.delete(keyOf(deviceId, requestId));
  });

  home.onAction((action) => {
    if (!bluetoothActionCreators.removePendingAlerts.match(action)) return;
    // Mark the alerts that the app has decided to show because the cloud is unreachable. Their notifications follow a
    // moment later.
    for (const { deviceId, sessionId, triggeredNotification } of action.payload) {
      const hub = hubs.find(({ id }) => id === deviceId);
      const alert = alerts.findLast(
        ({ sessionId: id, ruleId }) => id === sessionId && ruleId === triggeredNotification.notification_id,
      );
      if (alert && hub && !isLeftToCloud(hub)) alert.isPending = true;
    }
  });
  home.onAction((action) => {
    if (!bluetoothActionCreators.addPendingAlert.match(action)) return;
    const { sessionId, triggeredNotification } = action.payload;
    const isSameAlert = (alert: Alert) =>
      alert.sessionId === sessionId && alert.ruleId === triggeredNotification.notification_id;
    const alert = alerts.findLast(isSameAlert);
    // Mark only alerts without a text. The app drops alerts with a text if the cloud turns out to report them.
    if (alert?.hasNoText) alert.isPending = true;
  });

  home.onStart(({ state, isSudden, storedUntil }) => {
    for (const id of Object.keys(state.History.unsent)) sentTwice.add(id);
    const pendingRuleIds = pendingAlertsSelector(getState()).map(
      ({ triggeredNotification }) => triggeredNotification.notification_id,
    );
    // Expect these alerts to be shown: after the restart the app can't find out any more whether the cloud has reported
    // them.
    for (const alert of alerts) alert.isPending ||= pendingRuleIds.includes(alert.ruleId);
    // The app shows an alert only once it knows the alert's text. If the phone switches off before the alert is stored,
    // the alert is lost: expect no notification then.
    for (const alert of alerts) {
      alert.isOver ||= isSudden && alert.hasNoText && alert.at > storedUntil;
      alert.mayShowAgain ||=
        isSudden && shown.some(({ at, notification: { id } }) => id === alert.ruleId && at > storedUntil);
    }
  });

  /**
   * Whether the cloud can notify the phone of a hub's alerts. The app may wrongly believe that its connections are up
   * or down.
   */
  const canCloudNotify = (hub: Hub) => hub.isOnline && home.line.isUp;
  const isLeftToCloud = (hub: Hub): boolean => {
    const state = getState();
    return (
      Boolean(isWifiConnectedSelector(state, { deviceId: hub.id })) &&
      state.Wifi.clientStatus !== ClientStatus.DISCONNECTED &&
      netInfoSelector(state).isInternetReachable !== false
    );
  };
  const isConnectedToPhone = (hub: Hub) => connectedAt.has(hub) && !isBeingSetUp(hub) && !isBlocked(hub);

  /**
   * Whether the phone can't know what the hub's latest alert was for. The food may have been done, and the probe taken
   * out since.
   */
  function hasMissedAlert(cook: Hub['sessions'][number]): boolean {
    const { id, rules } = cook;
    const lastAlert = rules.hasReachedRemoval && lastFoodAlerts.get(id);
    if (!lastAlert) return false;
    // A cook that the user couldn't end returns as a new one, and the phone only knows what has happened since.
    // Calculate with the cook's age, because the phone's clock may be wrong.
    const { createdAt = 0 } = getState().Process.uniqueProcesses[id] ?? {};
    const ageMs = Date.now() - createdAt;
    const isFoundLate = Number(cook.report().total_elapsed_time) * 1000 > ageMs + WATCH_MS;
    const readSince = readClock() - ageMs + (isFoundLate ? ALERT_TRUST_MS : 0);
    if (lastAlert.isUnwanted || lastAlert.at < readSince || unfollowed.has(id)) return true;
    // Count the alert as missed if the phone neither received it from the hub nor left it to the cloud. Also count it
    // if the phone left it to the cloud, but was out of the hub's reach or had only just reconnected.
    return !lastAlert.isReceivedByPhone && (!lastAlert.isLeftToCloud || lastAlert.isOutOfReach);
  }

  /** Records a hub's warning about a probe if the phone must show it. */
  function recordWarning(hub: Hub, { session_id, operating_warning: warning }: Record<string, unknown>) {
    if (!warning || !hub.isOn || canCloudNotify(hub) || isLeftToCloud(hub) || !isConnectedToPhone(hub))
      return;
    if (getState().Process.deletedProcesses.includes(String(session_id))) return;
    const id = String(session_id);
    // Expect no warning about a probe that isn't in food yet, or was taken out to carve the meat.
    const cook = hub.sessions.find((session) => session.id === id);
    const lastAlert = lastFoodAlerts.get(id);
    // Use the air temperature that the phone knows. If the simulation runs fast, the air may be much hotter by now.
    const { ambient_temp: knownAir = ON_HEAT_MIN_AIR_TEMPERATURE } =
      getState().Process.uniqueProcesses[id] ?? {};
    const isHarmless =
      !cook ||
      knownAir < ON_HEAT_MIN_AIR_TEMPERATURE ||
      cook.probe.ambient < SURELY_HOT ||
      repeatAlertCheck.isAlerted(id) ||
      hasMissedAlert(cook) ||
      // Users who have confirmed that the food is off the heat may take the probe out, even if the hub's alert was for
      // hot air.
      (lastAlert && isAlertHandled(lastAlert));
    if (warning === OPERATING_WARNING.IMPROPER_PROBE_INSERTION && isHarmless) return;
    warnings.push({ at: readClock(), id: `ow_${warning}-${hub.id}-${session_id}` });
  }

  function recordAlert(hub: Hub, { session_id, triggered_notification }: Record<string, unknown>) {
    const trigger = triggered_notification as { notification_id: string; is_reminder: number } | undefined;
    if (!trigger || !hub.isOn) return;
    if (trigger.is_reminder) {
      const alert = alerts.findLast(({ ruleId }) => ruleId === trigger.notification_id);
      if (alert) alert.reminderCount += 1;
      return;
    }
    const sessionId = String(session_id);
    const ruleId = trigger.notification_id;
    const earlier = alerts.findLast((alert) => alert.ruleId === ruleId && alert.sessionId === sessionId);
    // Expect no separate notification of the earlier alert, because the phone will report both together.
    if (earlier?.hasNoText) earlier.isOver = true;
    const alert: Alert = {
      at: readClock(),
      deviceId: hub.id,
      sessionId,
      ruleId,
      isSentByCloud: canCloudNotify(hub),
      isLeftToCloud: isLeftToCloud(hub),
      isReceivedByPhone: isConnectedToPhone(hub),
      isOutOfReach:
        isBlocked(hub) || hasSlept() || readClock() - (lastObstacle.get(hub) ?? 0) < RECONNECT_LIMIT_MS,
      hasNoText: !isRuleKnown(sessionId, ruleId),
      isOver: false,
      isUnwanted: getState().Process.deletedProcesses.includes(sessionId),
      reminderCount: 0,
      isStep: listSteps(sessionId).includes(ruleId),
    };
    console.log('A hub alerts:', alert);
    alerts.push(alert);
    // Ignore alerts about hot air, which say nothing about the food.
    if (alert.isStep) lastFoodAlerts.set(sessionId, alert);
  }

  function isRuleKnown(sessionId: string, ruleId: string): boolean {
    const cook = getState().Process.uniqueProcesses[sessionId];
    return [cook?.cooking_state_notifications, cook?.session_notifications].some((rules) =>
      rules?.some(({ notification_id }) => notification_id === ruleId),
    );
  }

  const findSession = (sessionId: string) =>
    hubs.flatMap(({ sessions }) => sessions).find(({ id }) => id === sessionId);
  const listSteps = (sessionId: string) =>
    findSession(sessionId)?.rules.rules.map(({ notification_id }) => notification_id) ?? [];

  /**
   * Whether the app has replaced the alert's rule, so that the hub will alert the user again. The app does so if the
   * alert was for hot air or the food is back on the heat.
   */
  const isRuleReplaced = ({ sessionId, ruleId, isStep, at }: Alert) =>
    isStep &&
    !!findSession(sessionId) &&
    !listSteps(sessionId).includes(ruleId) &&
    readClock() - at < RECONNECT_LIMIT_MS;

  /** Whether somebody has done what the alert asks for, so that the next step is running. */
  function isAlertHandled({ sessionId, ruleId }: Alert): boolean {
    const cook = findSession(sessionId);
    const steps = cook?.rules.rules ?? [];
    const index = steps.findIndex(({ notification_id }) => notification_id === ruleId);
    const step = cook?.rules.current;
    const current = step ? steps.indexOf(step) : -1;
    if (index < 0 || current <= index) return false;
    const isWaitedFor = Boolean(steps[index + 1]?.trigger_start && cook?.report().cooking_state_is_running);
    return current > index + 1 || isWaitedFor;
  }

  /** Whether the hub has lost the cook in a power cut, and the alert's text with it. */
  const isCookLost = ({ sessionId }: Alert) =>
    !hubs.some(({ sessions }) => sessions.some(({ id }) => id === sessionId));

  /**
   * Updates what has changed about the alerts since they were sent. An alert without a text needs no notification if
   * its cook has ended.
   */
  function watchAlerts() {
    const { deletedProcesses } = getState().Process;
    const ended = [...deletedProcesses, ...endings.flatMap(({ mock }) => mock.calls.flat())];
    for (const alert of alerts) {
      alert.isOver ||=
        ended.includes(alert.sessionId) || (alert.hasNoText && (isAlertHandled(alert) || isCookLost(alert)));
      const isCheckingCloud = alert.isLeftToCloud && readClock() - alert.at < CLOUD_RESPONSE_MS;
      alert.isOvertaken ||=
        (isCheckingCloud && isAlertHandled(alert)) || (alert.isLeftToCloud && isRuleReplaced(alert));
      alert.isSoonBackOnline ||=
        isCheckingCloud && hubs.some((hub) => hub.id === alert.deviceId && canCloudNotify(hub));
      alert.hasNoText &&= alert.isOver || !isRuleKnown(alert.sessionId, alert.ruleId);
    }
  }

  const isBeingSetUp = (hub: Hub) => readClock() - (connectedAt.get(hub) ?? 0) < SETUP_LIMIT_MS;

  /** Whether the phone has slept since the last check. */
  const hasSlept = () => readClock() - watchedAt > WATCH_MS;

  /** Whether the phone can't receive a hub for a reason that isn't the app's fault. */
  const isBlocked = (hub: Hub) =>
    cloud.radio.phone.adapter === 'off' || !hub.isOn || !hub.connectivity.isInRange || home.isAsleep();

  function watchHub(hub: Hub) {
    const hasPhone = cloud.radio.hasPhone(hub.id);
    const isBroken = !hasPhone && connectedAt.delete(hub);
    if (hasPhone && !connectedAt.has(hub)) connectedAt.set(hub, readClock());
    if (isBroken || isBlocked(hub) || hasSlept()) lastObstacle.set(hub, readClock());
    const isUnreachable = hasSlept() || !isConnectedToPhone(hub);
    for (const { id, probe } of hub.sessions) {
      if (isUnreachable) unfollowed.add(id);
      else if (probe.food) unfollowed.delete(id);
    }
  }

  /** Records the appliances whose old readings look current in the app. */
  function watchReadings() {
    const now = readClock();
    const { Device, Process, Wifi } = getState();
    // Count the age of the readings from now on if the phone has slept, because nobody saw them. Do so as well if the
    // phone's clock is wrong, because their age is unknown then.
    if (hasSlept() || !home.isClockRight()) trustedSince.clear();
    watchedAt = now;
    for (const id of shownSince.keys()) if (!Process.uniqueProcesses[id]) shownSince.delete(id);
    for (const id of Object.keys(Process.uniqueProcesses)) {
      if (!shownSince.has(id)) shownSince.set(id, now);
    }
    for (const { id, kind } of [...hubs, ...ovens]) {
      const record = Device.uniqueDevices[id] ?? {};
      // Don't check hubs that are connected by Bluetooth. They only report changes, so an old reading may still be
      // true.
      const isTrusted = isCloudReachable(record, Wifi.clientStatus) && !record.is_bt_connected;
      if (!isTrusted) trustedSince.delete(id);
      else if (!trustedSince.has(id)) trustedSince.set(id, now);
      const since = trustedSince.get(id) ?? now;
      const isOld = Object.entries(Process.uniqueProcesses).some(
        ([cookId, { deviceId, timestamp = now }]) => {
          if (deviceId !== id) return false;
          // Ignore a time in the future, which is from before the phone's clock was corrected.
          const readAt = timestamp > now ? 0 : timestamp;
          return now - Math.max(readAt, since, shownSince.get(cookId) ?? now) >= OLD_READING_MS[kind];
        },
      );
      if (isOld && !misleadingSince.has(id)) misleadingSince.set(id, now);
    }
  }

  /**
   * Checks the reminders that the phone has just shown. This can't wait, because the app may soon cancel a wrong
   * reminder.
   */
  function checkFiredReminders() {
    countdowns.watch();
    for (const reminder of reminders.takeFired()) {
      earlyReminders.push(
        ...countdowns.checkShownReminder(reminder).map((problem) => `${problem}, at ${timeOf(readClock())}`),
      );
    }
  }

  const checkCountdowns = () => [...countdowns.checkNow(), ...countdowns.checkReminders(reminders)];

  /**
   * Does the checks that can't wait, but keeps the recorded actions for `watch`. Used while the app recovers from
   * faults.
   */
  function watchQuietly() {
    outcomeCheck.watch();
    watchAlerts();
    checkFiredReminders();
  }

  /** Processes the actions recorded since the last call, and clears them. */
  function watch() {
    for (const hub of hubs) watchHub(hub);
    watchReadings();
    watchQuietly();
    for (const action of home.actions) {
      if (!deviceActionCreators.requestNotify.match(action)) continue;
      const { deviceId } = (action as unknown as { meta: { deviceId: string } }).meta;
      const key = keyOf(deviceId, action.payload.requestId);
      const ends = outcomes.get(key) ?? new Set();
      outcomes.set(key, ends.add(action.payload.error ? 'failed' : 'done'));
    }
    home.actions.length = 0;
    sentRequests.length = 0;
    bluetoothValues.count = 0;
  }

  /** Returns the ids of all cooks that are really running. */
  function listCooks(): string[] {
    return [
      ...hubs.flatMap(({ sessions }) => sessions.map(({ id }) => id)),
      ...ovens.flatMap(({ cook }) => cook?.id ?? []),
      ...cookers
        .map((cooker) => cooker.reportState())
        .filter(({ operating_state }) => !deviceIsStop(Number(operating_state)))
        .map(({ session_id }) => String(session_id)),
    ];
  }

  function findWrongCooks(): string[] {
    const { GuidedCooking, Process } = getState();
    const followed = Object.keys(Process.uniqueProcesses);
    /** Ids of cookers' cooks for recipes that aren't followed on this phone. The app doesn't show these cooks. */
    const foreign = cookers
      .filter(({ cook }) => cook.category === COOKING_CATEGORY.GUIDED_COOKING)
      .map(({ cook }) => String(cook.session_id))
      .filter((id) => !followed.includes(id))
      .filter((id) => !Object.values(GuidedCooking.guidedSessions).some((recipe) => hasSession(recipe, id)));
    const running = listCooks().filter((id) => !foreign.includes(id));
    /** Ids of the cooks that start as soon as somebody presses Start on the cooker. */
    const waiting = cookers
      .filter(({ state }) => state === 'pending')
      .map(({ cook }) => String(cook.session_id));
    /**
     * Whether the app may show a cook that isn't running. Recipes are listed before and after their appliance cooks.
     */
    const isOpen = (id: string) => {
      const cook = Process.uniqueProcesses[id] ?? {};
      if (isDocumentCook(cook)) return !cook.deviceId || waiting.includes(id);
      const isShown = cook.inSession || cook.cookingSessions;
      return !isShown && !!GuidedCooking.guidedSessions[cook.guidedId ?? ''];
    };
    return [
      ...running.filter((id) => !followed.includes(id)).map((id) => `The app doesn't know the cook ${id}`),
      ...followed
        .filter((id) => !running.includes(id) && !isOpen(id))
        .map((id) => `The app shows the cook ${id}, which is over`),
    ];
  }

  /** Checks that the app shows the real target and alerts of each hub's cook. */
  function findWrongSettings(): string[] {
    const { uniqueProcesses } = getState().Process;
    const list = (target: unknown, rules: readonly AlertRule[] = []) =>
      [
        `to ${target}`,
        ...rules
          .map(({ notification_id, condition }) => `${notification_id} at ${getRuleTemperature(condition)}`)
          .sort(),
      ].join(', ');
    return hubs.flatMap(({ sessions }) =>
      sessions.flatMap(({ id, rules, settings }) => {
        const cook = uniqueProcesses[id];
        const shown = list(cook?.target_temp, cook?.cooking_state_notifications);
        const real = list(settings.target_temp, rules.rules);
        return !cook || shown === real
          ? []
          : `The app shows "${shown}" for the cook ${id}, which is "${real}"`;
      }),
    );
  }

  /**
   * Finds hub cooks with wrong steps: food would come off the heat only above its target, or would rest although it is
   * back on the heat. The phone corrects both, sometimes only after a minute.
   */
  const findWrongRemovals = (): string[] =>
    hubs.flatMap(({ sessions }) =>
      sessions.flatMap(({ id, rules, settings }) => {
        if (settings.cooking_category === COOKING_CATEGORY.GUIDED_COOKING) return [];
        const removals = rules.rules.filter(
          ({ notification_category: category }) => category === NotificationCategory.REMOVE_FROM_HEAT,
        );
        const removal = removals.at(-1);
        if (!removal) return [];
        const { gte = 0 } = removal.condition?.internal_temp ?? {};
        const { target_temp: target = gte } = settings;
        const remainingRules =
          rules.current && !rules.hasEnded ? rules.rules.slice(rules.rules.indexOf(rules.current)) : [];
        const isAboveTarget = !rules.hasReachedRemoval && gte > Number(target);
        const restsFirst = removals.length > 1 && remainingRules.includes(removal);
        return [
          ...(isAboveTarget ? [`The cook ${id} to ${target} would come off the heat at ${gte}`] : []),
          ...(restsFirst ? [`The cook ${id} is back on the heat, and would rest first`] : []),
        ];
      }),
    );

  const hasFailed = ({ deviceId, requestId }: { deviceId: string; requestId: unknown }) =>
    !!outcomes.get(keyOf(deviceId, requestId))?.has('failed');

  const findWrongCommands = (orders: SentCommand[]): string[] =>
    orders.flatMap(({ commandName, deviceId, requestId, at }) => {
      const ends = outcomes.get(keyOf(deviceId, requestId)) ?? new Set();
      const found = ends.size === 0 ? 'has no outcome' : 'has failed and succeeded';
      return ends.size === 1 ? [] : `"${commandName}" of ${timeOf(at)} (${requestId}) ${found}`;
    });

  /**
   * Counts how often the phone has shown each alert. If the air gets too hot several times, the same rule fires each
   * time.
   */
  function countNotifications(): Map<Alert, number> {
    const counts = new Map<Alert, number>();
    for (const { at, notification } of shown) {
      const { id, data } = notification;
      const earlier = alerts.filter(
        (alert) => alert.ruleId === id && alert.sessionId === data.groupId && alert.at <= at,
      );
      const alert = earlier.findLast((candidate) => !counts.has(candidate)) ?? earlier.at(-1);
      if (alert) counts.set(alert, (counts.get(alert) ?? 0) + 1);
    }
    return counts;
  }

  /**
   * Whether the phone has shown an alert although the cloud reports it. Pending alerts don't count: the phone decided
   * to show them before it had their text.
   */
  const isShownNeedlessly = ({ deviceId, ruleId, sessionId, at, isPending }: Alert) =>
    !isPending &&
    shown.some(
      ({ at: shownAt, notification: { id, data }, leftToCloud }) =>
        id === ruleId && data.groupId === sessionId && shownAt >= at && leftToCloud.includes(deviceId),
    );

  function findWrongAlerts(): string[] {
    const counts = countNotifications();
    return alerts.flatMap((alert) => {
      const { at, deviceId, ruleId } = alert;
      const shownCount = counts.get(alert) ?? 0;
      const count = Math.max(Math.min(shownCount, 1), shownCount - alert.reminderCount);
      const description = `The alert ${ruleId} of ${deviceId} at ${timeOf(at)}`;
      if (count > 1) return alert.mayShowAgain ? [] : `${description} was told ${count} times by the phone`;
      if (alert.isUnwanted) return [];
      if (count === 1) {
        // Complain only if the phone was connected to the hub. A phone that reconnects can't know whether the cloud has
        // reported an alert that is still valid.
        return alert.isSentByCloud &&
          alert.isLeftToCloud &&
          alert.isReceivedByPhone &&
          isShownNeedlessly(alert)
          ? `${description} was told by the cloud and the phone`
          : [];
      }
      if (alert.isSentByCloud || alert.isOvertaken || alert.isSoonBackOnline) return [];
      if (alert.hasNoText && alert.isOver) return [];
      if (alert.isReceivedByPhone && !alert.isLeftToCloud) return `${description} was heard, and not told`;
      return alert.isOutOfReach ? [] : `${description} reached nobody`;
    });
  }

  /** Finds warnings that weren't shown when they came, nor in the five minutes before. */
  const findMissedWarnings = (): string[] =>
    warnings.flatMap(({ at, id }) => {
      const isShown = shown.some(
        ({ at: shownAt, notification }) =>
          notification.id === id && shownAt > at - WARNING_REPEAT_MS && shownAt < at + WATCH_MS,
      );
      return isShown ? [] : `The warning ${id} at ${timeOf(at)} was heard, and not told`;
    });

  /** Checks that the app shows the real warning of each hub's cook. */
  const findWrongWarnings = (): string[] =>
    hubs.flatMap(({ sessions }) =>
      sessions.flatMap((session) => {
        const cook = getState().Process.uniqueProcesses[session.id];
        const { operating_warning: real } = session.report();
        const shownWarning = cook?.operating_warning ?? 0;
        return !cook || shownWarning === real
          ? []
          : `The app shows the warning ${shownWarning} for the cook ${session.id}, which has ${real}`;
      }),
    );

  function findLostConnections(): string[] {
    const { Device, Wifi } = getState();
    const { excludedDeviceIds, isActive } = Wifi.exclusionState;
    return [
      ...Object.values(Device.uniqueDevices)
        .filter(({ is_wifi_connected }) => !is_wifi_connected)
        .map(({ device_id }) => `${device_id} counts as away from the cloud`),
      ...hubs
        // Ignore hubs without a cook. After a long time the phone doesn't try to reconnect to them.
        .filter(({ id, sessions }) => sessions.length > 0 && !Device.uniqueDevices[id]?.is_bt_connected)
        .map(({ id }) => `${id} is not connected by Bluetooth`),
      ...(excludedDeviceIds.length > 0 || isActive ? [`Left out: ${excludedDeviceIds}`] : []),
      ...(Wifi.clientStatus === ClientStatus.CONNECTED ? [] : ['The cloud link counts as lost']),
    ];
  }

  /**
   * Finds cooks that are in the history twice, which mustn't happen even if a response was lost. Cooks of cookers are
   * left out, because cookers restart the numbering of their cooks.
   */
  function findDuplicateCooks(): string[] {
    const cooks = historyOf(home.cloud)
      .all()
      .filter(({ data }) => typeof data.session_id === 'string' && !/^\d+$/.test(data.session_id))
      .map(({ data }) => [data.device_id, data.session_id, data.probe_address].join(' '));
    const twice = cooks.filter((cook, index) => cooks.indexOf(cook) !== index);
    const isNew = (cook: string) => !knownTwice.has(cook) && knownTwice.add(cook);
    const isExpected = (cook: string) => sentTwice.has(cook.split(' ')[1] ?? '');
    return twice
      .filter((cook) => isNew(cook) && !isExpected(cook))
      .map((cook) => `Twice in the history: ${cook}`);
  }

  /** Finds needless requests and actions. Call this after a minute in which nobody did anything. */
  function findNeedlessRequests(): string[] {
    const reports =
      bluetoothValues.count + home.actions.filter(wifiActionCreators.handlePubSubUpdate.match).length;
    // Allow requests to hubs whose recipe had a timer that ended. The app then tells the hub that the food is off the
    // heat.
    const { guidedSessions } = getState().GuidedCooking;
    const timed = home.actions
      .filter(globalTimerActions.finishTimer.match)
      .flatMap(({ payload }) => Object.keys(guidedSessions[payload.guidedId]?.connectedDevices ?? {}));
    // Allow one late request for each cooker. If the app couldn't tell the cooker about its recipe, it does so after
    // the cooker's next report.
    const isLateSetting = (request: string, index: number) =>
      request.includes('/cmd/set_setting') && sentRequests.indexOf(request) === index;
    // Allow requests that correct a hub's steps after a false alert for hot air. Several may be needed while the probe
    // cools down.
    const correctedHubs = hubs.filter(({ sessions }) => sessions.some(({ id }) => falseAlertCookIds.has(id)));
    const isCorrection = (request: string) =>
      request.includes('notification/cooking-state') && correctedHubs.some(({ id }) => request.includes(id));
    const isRenewal = (request: string) => isCorrection(request) && request.includes('/set-');
    const idle = sentRequests.filter(
      (request, index) =>
        !isLateSetting(request, index) &&
        !timed.some((deviceId) => request.includes(deviceId)) &&
        !(isRenewal(request) ? sentRequests.indexOf(request) === index : isCorrection(request)),
    );
    const requests = [...new Set(idle)].slice(0, 10).join(', ');
    return [
      ...(idle.length > 0 ? [`Asked ${idle.length} times without a reason: ${requests}`] : []),
      ...(home.actions.length > ACTIONS_A_REPORT * reports
        ? [`${home.actions.length} actions for ${reports} reports`]
        : []),
    ];
  }

  return {
    runAsOthers: outcomeCheck.runAsOthers,
    watch,
    watchQuietly,
    checkCountdowns,
    /** Returns everything that is wrong at this moment. */
    findCurrentFaults: () => [
      ...findLostConnections(),
      ...findWrongCooks(),
      ...checkCountdowns(),
      ...findWrongRemovals(),
      ...repeatAlertCheck.checkNow(),
    ],
    /**
     * Returns what went wrong in a round of the soak test, and what is still wrong after it. Call this after a minute
     * without events, in which `watch` wasn't called.
     */
    checkRound(orders: SentCommand[]): string[] {
      const rest = findNeedlessRequests();
      watch();
      const complaints = [
        ...rest,
        ...findLostConnections(),
        ...findWrongCooks(),
        ...findWrongSettings(),
        ...findWrongRemovals(),
        ...repeatAlertCheck.checkFinally(hasFailed),
        ...findWrongCommands(orders),
        ...findWrongAlerts(),
        ...findMissedWarnings(),
        ...findWrongWarnings(),
        ...findDuplicateCooks(),
        ...earlyReminders,
        ...outcomeCheck.listWrongAlerts(),
        ...[...misleadingSince].map(
          ([id, at]) => `An old reading of ${id} passed for a new one at ${timeOf(at)}`,
        ),
      ];
      misleadingSince.clear();
      earlyReminders.length = 0;
      outcomes.clear();
      alerts.length = 0;
      warnings.length = 0;
      // Keep the latest warnings, because the phone repeats a lasting warning only later.
      const lately = shown.filter(
        ({ at, notification }) => notification.id.startsWith('ow_') && at > readClock() - WARNING_REPEAT_MS,
      );
      shown.splice(0, shown.length, ...lately);
      return complaints;
    },
  };
}
