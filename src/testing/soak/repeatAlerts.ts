import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { deviceActionCreators } from '@/state/device/actions';
import { processActionCreators } from '@/state/process/actions';
import { hasRemovalAlertFired } from '@/state/process/cookEnd';
import { hasReachedTemperature } from '@/state/process/foodPeak';
import type { Home } from './homeSimulation';
import { getRuleTemperature } from './places';

/**
 * Temperature difference in °F by which the phone may misjudge food. If the phone was offline, it takes a difference
 * this small for another spot in the same food.
 */
const LEEWAY = 10;

/**
 * How long the phone may take a hub's false alert for a correct one after it was offline. Only the second report that
 * it then receives can correct this.
 */
export const ALERT_TRUST_MS = 15_000;

type Session = Home['hubs'][number]['sessions'][number];

/** Returns the temperature at which the hub alerts the user to take the food off the heat. */
const getRemoval = ({ rules }: Session): number =>
  getRuleTemperature(
    rules.rules.findLast(({ notification_category }) => notification_category === Category.REMOVE_FROM_HEAT)
      ?.condition,
  );

/** Whether the food is clearly too cool to be taken off the heat, or the probe is in no food. */
export const isUndercooked = (session: Session): boolean =>
  !session.probe.food || session.probe.food.at(0) < getRemoval(session) - LEEWAY;

interface ReturnedFood {
  deviceId: string;
  requestId: unknown;
  target: number;
  /** Temperature at which the hub had sent its alert. */
  alertTemperature: number;
  isExcused?: boolean;
}

/**
 * Records food that needs another alert. Either its target was raised after the alert, or the hub's alert was for hot
 * air while the probe was outside the food.
 */
export function createRepeatAlertCheck({ getState, hubs, now, onAction, onStart, onUserAction }: Home) {
  const returnedFoods = new Map<string, ReturnedFood>();
  /** Food that was really done at its hub's latest alert, by the id of its cook. */
  const alertedFoods = new Map<string, Session['probe']['food']>();
  /** Highest temperature of each cook's food, including earlier pieces. */
  const hottest = new Map<string, number>();
  const sessions = () => hubs.flatMap((hub) => hub.sessions);
  /**
   * Whether the food was ever hot enough. The app knows that from the cloud, even if the hub's latest alert was for hot
   * air.
   */
  const wasHot = (session: Session) => hasReachedTemperature(getRemoval(session), hottest.get(session.id));

  /**
   * For each cook, when the app began to show the food as done, and when the app last received a report.
   * `confirmedEarly` lists the cooks whose false alert the user confirmed before the app could correct it.
   */
  const shownSince = new Map<string, number>();
  const reportedAt = new Map<string, number>();
  const confirmedEarly = new Set<string>();
  onAction((action) => {
    if (!processActionCreators.updateUniqueProcess.match(action)) return;
    const id = String(action.payload.sessionId);
    const process = getState().Process.uniqueProcesses[id];
    if (action.payload.process.timestamp) reportedAt.set(id, now());
    if (!process || !hasRemovalAlertFired(process)) shownSince.delete(id);
    else if (!shownSince.has(id)) shownSince.set(id, now());
  });
  onUserAction((action) => {
    if (!deviceActionCreators.ackCookAlert.match(action)) return;
    const id = String(action.payload.sessionId);
    const since = shownSince.get(id);
    // Record that the user confirmed the alert before the phone received the second report. Only that report can
    // correct a false alert, and it doesn't come if the hub is out of reach.
    if (since && (reportedAt.get(id) ?? since) - since < ALERT_TRUST_MS) confirmedEarly.add(id);
  });

  onUserAction((action) => {
    if (!deviceActionCreators.changeHubCook.match(action)) return;
    const { sessionId, deviceId, requestId, change } = action.payload;
    const session = sessions().find(({ id }) => id === sessionId);
    if (!session || !('targetTemp' in change)) return;
    returnedFoods.delete(sessionId);
    if (!session.rules.hasReachedRemoval || change.targetTemp <= Number(session.settings.target_temp)) return;
    // Expect no further alert if the food is already hotter than the new target. The cook's page keeps showing that the
    // food is done.
    if (session.probe.food && session.probe.food.at(0) >= change.targetTemp) return;
    const alertTemperature = getRemoval(session);
    returnedFoods.set(sessionId, { deviceId, requestId, target: change.targetTemp, alertTemperature });
  });
  for (const hub of hubs) {
    hub.listen((message) => {
      // Round as hubs do over Bluetooth. Otherwise food half a degree below its alert would be done for the app, but
      // not for this check.
      for (const { id, probe } of hub.sessions)
        if (probe.food) hottest.set(id, Math.max(hottest.get(id) ?? 0, Math.round(probe.food.at(0))));
      if (message.type !== 'event') return;
      const { session_id, triggered_notification } = message.data;
      const { notification_id, is_reminder } = (triggered_notification ?? {}) as Record<string, unknown>;
      const { rules, probe } = sessions().find(({ id }) => id === session_id) ?? {};
      const rule = rules?.rules.find((candidate) => candidate.notification_id === notification_id);
      if (is_reminder || rule?.notification_category !== Category.REMOVE_FROM_HEAT) return;
      const id = String(session_id);
      returnedFoods.delete(id);
      if ((probe?.food?.at(0) ?? 0) > getRuleTemperature(rule.condition) - LEEWAY)
        alertedFoods.set(id, probe?.food);
      else alertedFoods.delete(id);
    });
  }
  // Don't insist on further alerts after a restart. The app doesn't know whether the hub has received the new target.
  onStart(() => {
    for (const food of returnedFoods.values()) food.isExcused = true;
  });

  /**
   * Returns cooks whose food is back on the heat but will cause no alert. Cooks whose removal temperature was lowered
   * by another phone are left out, because their food is already hotter.
   */
  const listMissingAlerts = () =>
    sessions().filter((session) => {
      const { target, alertTemperature = 0 } = returnedFoods.get(session.id) ?? {};
      const isTargetCurrent =
        session.settings.target_temp === target && getRemoval(session) >= alertTemperature;
      return session.rules.hasReachedRemoval && isTargetCurrent;
    });
  /**
   * Whether the user was alerted for this food. A new piece needs its own alert, unless the app still shows the alert
   * for the previous piece.
   */
  function wasUserAlerted(session: Session): boolean {
    if (wasHot(session) || confirmedEarly.has(session.id)) return true;
    const { id, probe } = session;
    const process = getState().Process.uniqueProcesses[id];
    const isSame = !probe.food || probe.food === alertedFoods.get(id);
    return alertedFoods.has(id) && (isSame || !process || hasRemovalAlertFired(process));
  }
  /**
   * Returns cooks whose hub has mistaken hot air for finished food. If the food got hot enough while the phone slept,
   * no alert is needed, because the cook's page says what to do.
   */
  const listFalseAlerts = () =>
    sessions().filter(
      (session) => session.rules.hasReachedRemoval && !wasUserAlerted(session) && isUndercooked(session),
    );
  const listComplaints = () => [
    ...listMissingAlerts().map(
      ({ id, settings }) => `No alert for food that went back to the heat for ${settings.target_temp}: ${id}`,
    ),
    ...listFalseAlerts().map(
      ({ id }) => `No alert for the food, because its hub has alerted for the air around the probe: ${id}`,
    ),
  ];

  return {
    /**
     * Whether the user was alerted for this food, and may take the probe out. Also true for food that was nearly done:
     * right after the probe is taken out, its tip gets warmer as slowly as thin food does, so the phone can't know yet
     * that the probe is out.
     */
    isAlerted: (sessionId: string) =>
      alertedFoods.has(sessionId) ||
      sessions().some(
        (session) =>
          session.id === sessionId &&
          hasReachedTemperature(getRemoval(session) - LEEWAY, hottest.get(sessionId)),
      ),
    /** Returns everything that is wrong now, including what the phone may still correct. */
    checkNow: listComplaints,
    /**
     * Returns what is still wrong. Changes that have failed don't count, because the user is told and can repeat them.
     */
    checkFinally(hasFailed: (food: ReturnedFood) => boolean): string[] {
      for (const [id, food] of returnedFoods) if (food.isExcused || hasFailed(food)) returnedFoods.delete(id);
      return listComplaints();
    },
  };
}
