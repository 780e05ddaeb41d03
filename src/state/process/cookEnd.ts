import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { HOT_AIR } from '@/base/catalogue/heatRemoval';
import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { AWAY_MS } from '@/base/catalogue/reportPace';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getInternalTemp, isPastEvent } from '@/state/process/readAlertRules';
import type { CookProcess, SessionDetail } from '@/state/process/types';

export interface PlannedEnd {
  /** In ms. */
  at: number;
  /** It depends on how fast food gets hot, or on somebody for whom it waits: time alone doesn't bring it. */
  isGuess: boolean;
}

interface LastRuleQuestion {
  /** Of the rule that the hub works on. */
  notificationId: string | undefined;
  cookingStateNotifications: readonly CookingStateNotification[] | undefined;
  remainingTime: number | undefined;
  triggeredNotificationId: string | undefined;
  isReminder: boolean | number | undefined;
}

/** The last rule that says something: behind it is only the timer that closes the cook. */
export const getLastStep = (rules: readonly CookingStateNotification[] = []) =>
  rules.findLast((rule) => rule.notification_category != null);

/** Whether a cook has come to its end. */
export function isLastCookingNotification({
  notificationId,
  cookingStateNotifications: rules = [],
  remainingTime,
  triggeredNotificationId,
  isReminder,
}: LastRuleQuestion): boolean {
  if (!notificationId) return false;
  const final = rules.at(-1);
  // A timer only runs once the food is hot enough. Recipes may have one alert, for which the food still has to get there.
  if (final?.notification_id === notificationId && getInternalTemp(final) === undefined) return true;
  const last = getLastStep(rules)?.notification_id;
  return !remainingTime && !isReminder && triggeredNotificationId === last && notificationId === last;
}

/** In how many seconds a cook was to be at its end, when last heard of; nothing where that can't be told. */
function getSecondsLeft({
  cooking_state_notifications: rules = [],
  state_notification,
  remaining_cooking_time,
}: CookProcess): number | undefined {
  const { notification_id, is_running, remaining_time } = state_notification ?? {};
  if (!is_running || !remaining_time) return undefined;
  if (notification_id === getLastStep(rules)?.notification_id) return remaining_time;
  const step = rules.findIndex((rule) => rule.notification_id === notification_id);
  if (step < 0 || !remaining_cooking_time) return undefined;
  // Once it is hot enough, the food rests.
  const timers = rules.slice(step + 1).map((rule) => (rule.notification_category == null ? 0 : rule.timer));
  return timers.reduce<number>((sum, seconds = 0) => sum + seconds, remaining_cooking_time);
}

/** When a hub's cook was to be at its end, by what the hub has last told; nothing where that can't be told. */
export function getHubEnd(reported: CookProcess): PlannedEnd | undefined {
  const process = withoutEmptyCalls(reported);
  const left = getSecondsLeft(process);
  if (!isKnownTime(left) || process.timestamp === undefined) return undefined;
  const last = getLastStep(process.cooking_state_notifications);
  const isResting = process.state_notification?.notification_id === last?.notification_id && !!last?.timer;
  return { at: process.timestamp + left * 1000, isGuess: !isResting };
}

/** The last alert of the cook's own rules. One about the air around the food comes in the same place, and is none. */
export function getTrigger(process: CookProcess | undefined): CookProcess['triggered_notification'] {
  const {
    triggered_notification: triggered,
    session_notifications,
    prevTriggeredNotificationId,
  } = process ?? {};
  const isAboutAir = session_notifications?.some(
    ({ notification_id }) => notification_id === triggered?.notification_id,
  );
  return isAboutAir ? { notification_id: prevTriggeredNotificationId } : triggered;
}

/** Whether a hub has come past one of a cook's alerts, which then never sounds again. That says nothing of the food. */
export function isOver(process: CookProcess, { notification_id }: CookingStateNotification): boolean {
  const { cooking_state_notifications, state_notification } = process;
  const search = { notificationId: notification_id, cookingStateNotifications: cooking_state_notifications };
  return (
    getTrigger(process)?.notification_id === notification_id ||
    isPastEvent({ ...search, currentId: state_notification?.notification_id })
  );
}

/** In °F. A probe in another part of the food differs by less from where it was. */
const PLACES_DIFFER = 10;

/**
 * Whether the food can't have been as hot as an alert says: it's colder than the air around it, while food that was taken off the heat
 * is the warmer one. A phone that has slept knows a call for the wrong thing by that.
 */
export function isTooCold(
  { internal_temp: food, ambient_temp: air }: CookProcess,
  calledAt: number,
): boolean {
  if (food === undefined || air === undefined) return false;
  return food < calledAt - PLACES_DIFFER && food < air - PLACES_DIFFER;
}

/** A probe that was in the fire takes so long to tell how cold the next steak is. */
const COOLING_SEC = 60;

/**
 * Whether a cook is so new that its probe may still be hot from the last one. Over Bluetooth a hub says a little later how long it has
 * cooked. What the phone knows without a time is older. A recipe is older than its cook, which begins when the hub takes it.
 */
export function isJustBegun({
  createdAt,
  takenAt = createdAt,
  toldDeviceId,
  timestamp,
  total_elapsed_time: spentSec = 0,
}: CookProcess): boolean {
  if (takenAt === undefined || timestamp === undefined) return false;
  const knownSec = toldDeviceId ? 0 : (timestamp - takenAt) / 1000;
  return Math.max(spentSec, knownSec) < COOLING_SEC;
}

const isOutside = ({ operating_warning }: CookProcess) =>
  operating_warning === OPERATING_WARNING.IMPROPER_PROBE_INSERTION;

/**
 * The first alert that a hub has given for something else than the food: for the hot air, while somebody held the probe over the grill
 * or moved the meat. It rings, and nothing follows from it.
 */
export function findEmptyCall(process: CookProcess): CookingStateNotification | undefined {
  const { cooking_state_notifications: rules = [], emptyCalls = [] } = process;
  return rules.find((rule) => {
    const temperature = getInternalTemp(rule);
    if (temperature === undefined || !isOver(process, rule)) return false;
    const isKnown = emptyCalls.includes(rule.notification_id);
    return isKnown || isJustBegun(process) || (!isOutside(process) && isTooCold(process, temperature));
  });
}

/** Whether the food itself was as hot as the last of its alerts says that has sounded. */
export function wasCalledInFood(process: CookProcess): boolean {
  const { internal_temp: food = Number.NaN, cooking_state_notifications: rules = [] } = process;
  const call = rules.findLast((rule) => getInternalTemp(rule) !== undefined && isOver(process, rule));
  const calledAt = getInternalTemp(call) ?? Number.NaN;
  return food >= calledAt - PLACES_DIFFER && !findEmptyCall(process);
}

/**
 * What a hub has called for that wasn't the food, by what it now reports of a cook. When the probe slips out again, it can't be told any
 * more. Of a cook that the phone first hears of, `before` only says when that is.
 */
export function noteEmptyCalls(before: CookProcess, report: CookProcess): Pick<CookProcess, 'emptyCalls'> {
  const now = { ...before, ...report };
  const { cooking_state_notifications: rules = [], emptyCalls = [], timestamp = 0 } = now;
  // Else nobody knows where the probe was when the hub called.
  const isFollowed = timestamp - (before.timestamp ?? 0) <= AWAY_MS;
  /** Whether the probe was outside when the hub called. Where the phone has only now heard of that, and the cook is old, somebody carves. */
  const wasOutside = (rule: CookingStateNotification) => {
    const earlier = { ...before, cooking_state_notifications: rules };
    const isNew = !!before.state_notification && !isOver(earlier, rule);
    return isOutside(now) && (isJustBegun(now) || (isNew && isFollowed));
  };
  const isEmpty = (rule: CookingStateNotification) => {
    const temperature = getInternalTemp(rule);
    if (temperature === undefined || !isOver(now, rule)) return false;
    if (isOutside(now)) return !isOver(before, rule) && wasOutside(rule);
    // A reading from before the call says nothing of it.
    return report.internal_temp !== undefined && isTooCold(now, temperature);
  };
  const ids = rules.filter(isEmpty).map(({ notification_id }) => notification_id);
  // Of a new cook a phone may hear the first call before it hears of its rules.
  const { notification_id: call } = report.triggered_notification ?? {};
  if (call && rules.length === 0 && wasOutside({ notification_id: call })) ids.push(call);
  const added = ids.filter((id) => !emptyCalls.includes(id));
  return added.length > 0 ? { emptyCalls: [...emptyCalls, ...added] } : {};
}

/** A hub's cook as its food has it: what was called for outside the food is still to come. */
export function withoutEmptyCalls(process: CookProcess): CookProcess {
  const next = findEmptyCall(process);
  if (!next) return process;
  const state_notification = { notification_id: next.notification_id, is_running: 1 };
  return { ...process, state_notification, triggered_notification: undefined };
}

/** The last rule that goes by how hot the food is. */
const findLastCall = (rules: readonly CookingStateNotification[] = []) =>
  rules.findLast((rule) => getInternalTemp(rule) !== undefined);

/** Whether a hub has called food off the heat with its probe in there: at most it has to rest. */
export function isCalled(process: CookProcess): boolean {
  const last = findLastCall(process.cooking_state_notifications);
  return !!last && isOver(withoutEmptyCalls(process), last);
}

/** Whether a hub has nothing more to call for. It keeps the cook for a while, and the food may still be on the heat. */
export function hasReachedEnd(process: CookProcess): boolean {
  const { cooking_state_notifications, state_notification, ...cook } = withoutEmptyCalls(process);
  const triggered = getTrigger(cook);
  return isLastCookingNotification({
    notificationId: state_notification?.notification_id,
    cookingStateNotifications: cooking_state_notifications,
    remainingTime: state_notification?.remaining_time,
    triggeredNotificationId: triggered?.notification_id,
    isReminder: triggered?.is_reminder,
  });
}

/** Over Bluetooth a hub tells its rules one by one, and the last one known needn't be the last one. */
export const isKnownWhole = ({ type, cooking_state_notifications: rules }: CookProcess): boolean =>
  type === COOKING_CATEGORY.GUIDED_COOKING || rules?.at(-1)?.notification_category == null;

/** Whether called food has left the heat: it has rested, somebody says so, or the air around it is cold. */
function isOffHeat(process: CookProcess): boolean {
  const { cooking_state_notifications: rules, ambient_temp: air } = process;
  if (!getLastStep(rules)) return false;
  return getUnansweredCall(process) === undefined || air === undefined || air < HOT_AIR;
}

interface Readings {
  internal_temp?: number;
  ambient_temp?: number;
}

/** Whether food is still on the heat that it was called off at a temperature. There it gets no colder, and the air is the warmer one. */
export const isStillOnHeat = (
  { internal_temp: food = 0, ambient_temp: air = 0 }: Readings,
  calledAt: number,
) => air >= HOT_AIR && food < air && food > calledAt - PLACES_DIFFER;

/** At what temperature food is called off the heat for the last time, where nobody has said that it is off. */
export function getUnansweredCall({ cooking_state_notifications: rules, confirmedEvent }: CookProcess) {
  const last = getLastStep(rules);
  return confirmedEvent === last?.notification_id ? undefined : getInternalTemp(last);
}

/** Whether a hub's food was called, and has left the heat since: nobody has to do anything for it any more. */
export const isDone = (process: CookProcess): boolean =>
  hasReachedEnd(process) && isKnownWhole(process) && isOffHeat(process);

/**
 * What is wrong with a cook's probe. It may be outside the food as long as it lies in cold air, where people start the cook before they put
 * it in. A person who carves takes it out, and needs it no more.
 */
export function getWarning(process: CookProcess): number | undefined {
  const { operating_warning, ambient_temp: air = HOT_AIR } = process;
  const isHarmless = isOutside(process) && (air < HOT_AIR || isCalled(process));
  return isHarmless ? OPERATING_WARNING.NONE : operating_warning;
}

/** Whether food that only had to rest, when last heard of, has done so by now: its end may have come while the phone slept. */
export function hasRested(process: CookProcess, now: number): boolean {
  const end = getHubEnd(process);
  return !!end && !end.isGuess && end.at <= now;
}

/**
 * What the food has at its end, which is no less than what it was called at. The hub says that it is done before it tells how hot that is, a
 * phone that has slept through the end has heard of neither, and a person who carves has taken the probe out.
 */
function getFinalTemp(process: CookProcess | undefined): number | undefined {
  if (!process || !hasReachedEnd(process)) return undefined;
  const { internal_temp, cooking_state_notifications } = process;
  const awaited = getInternalTemp(findLastCall(cooking_state_notifications));
  return awaited === undefined ? internal_temp : Math.max(internal_temp ?? awaited, awaited);
}

interface End {
  process: CookProcess | undefined;
  probeAddress: string;
  /** As the phone has recorded them. */
  removeTemp: number | undefined;
  restingMinutes: number | undefined;
  now: number;
}

/** What is kept of a hub's cook for its summary, as the hub forgets it. */
export const getCookSummary = ({
  process,
  probeAddress,
  removeTemp,
  restingMinutes,
  now,
}: End): Omit<SessionDetail, 'sessionId'> => ({
  showCookSummary: true,
  subDeviceId: probeAddress,
  sessionName: process?.name,
  sessionDescription: process?.description as string | undefined,
  restTime: restingMinutes && restingMinutes * 60,
  removeTemp,
  targetTemp: process?.target_temp,
  internalTemp: getFinalTemp(process),
  timestamp: now,
});
