import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { PLACES_DIFFER } from '@/base/catalogue/heatRemoval';
import { NOTIFICATION_CATEGORY_NUM as Category } from '@/base/catalogue/notificationCategories';
import { AWAY_MS } from '@/base/catalogue/reportPace';
import type { CookingStateNotification } from '@/state/device/cookReports';
import { getInternalTemp, isOver } from './readAlertRules';
import type { CookProcess } from './types';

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

/** Whether a hub says that a cook's probe isn't in the food. */
export const isOutside = ({ operating_warning }: CookProcess): boolean =>
  operating_warning === OPERATING_WARNING.IMPROPER_PROBE_INSERTION;

/** Whether somebody has taken called food off the heat: they say so, or it rests. */
function hasLeftHeat(process: CookProcess, { notification_id: callId }: CookingStateNotification): boolean {
  const { cooking_state_notifications: rules, state_notification: state, confirmedEvent } = process;
  const rest = rules?.find((rule) => rule.notification_category === Category.REST_TIME_COMPLETE);
  const isResting = !!rest && state?.notification_id === rest.notification_id && !!state.is_running;
  return confirmedEvent === callId || isResting || (!!rest && isOver(process, rest));
}

/** Alerts that may have been for something else. Food that has left the heat is done, also when its probe is in the next steak. */
function listDoubtful(process: CookProcess): readonly CookingStateNotification[] {
  const { cooking_state_notifications: rules = [], foodCall } = process;
  const call = rules.find(({ notification_id }) => notification_id === foodCall);
  return call && hasLeftHeat(process, call) ? rules.slice(rules.indexOf(call) + 1) : rules;
}

/**
 * The first alert that a hub has given for something else than the food: for the hot air, while somebody held the probe over the grill
 * or moved the meat. It rings, and nothing follows from it.
 */
export function findEmptyCall(process: CookProcess): CookingStateNotification | undefined {
  const { emptyCalls = [] } = process;
  return listDoubtful(process).find((rule) => {
    const temperature = getInternalTemp(rule);
    if (temperature === undefined || !isOver(process, rule)) return false;
    const isKnown = emptyCalls.includes(rule.notification_id);
    return isKnown || isJustBegun(process) || (!isOutside(process) && isTooCold(process, temperature));
  });
}

/** The last alert about how hot the food is that has sounded. */
const findSoundedCall = (process: CookProcess) =>
  process.cooking_state_notifications?.findLast(
    (rule) => getInternalTemp(rule) !== undefined && isOver(process, rule),
  );

/** Whether this phone has heard that the last of these alerts was for the food, wherever the probe is by now. */
export const wasHeardInFood = (process: CookProcess): boolean =>
  !!process.foodCall && findSoundedCall(process)?.notification_id === process.foodCall;

/** Whether the food itself was as hot as the last of its alerts says that has sounded. */
export function wasCalledInFood(process: CookProcess): boolean {
  const { internal_temp: food = Number.NaN } = process;
  const calledAt = getInternalTemp(findSoundedCall(process)) ?? Number.NaN;
  return food >= calledAt - PLACES_DIFFER && !findEmptyCall(process);
}

/** In °F a second. A probe that goes into the fire, or comes from there, changes faster than food. */
const FOOD_PACE = 0.3;

/** The last alert of a hub, where two reports in a row show that it was for the food. */
function findFoodCall(before: CookProcess, now: CookProcess): string | undefined {
  const passedSec = ((now.timestamp ?? 0) - (before.timestamp ?? 0)) / 1000;
  const change = Math.abs((now.internal_temp ?? 0) - (before.internal_temp ?? 0));
  const isSteady = passedSec >= 1 && passedSec * 1000 <= AWAY_MS && change <= FOOD_PACE * passedSec;
  const isInFood = (process: CookProcess) => !isOutside(process) && wasCalledInFood(process);
  return isSteady && isInFood(before) && isInFood(now) ? findSoundedCall(now)?.notification_id : undefined;
}

/**
 * What a hub has called for that wasn't the food, by what it now reports of a cook. When the probe slips out again, it can't be told any
 * more. Of a cook that the phone first hears of, `before` only says when that is.
 */
export function noteEmptyCalls(
  before: CookProcess,
  report: CookProcess,
): Pick<CookProcess, 'emptyCalls' | 'foodCall'> {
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
  const ids = listDoubtful(now)
    .filter(isEmpty)
    .map(({ notification_id }) => notification_id);
  // Of a new cook a phone may hear the first call before it hears of its rules.
  const { notification_id: call } = report.triggered_notification ?? {};
  if (call && rules.length === 0 && wasOutside({ notification_id: call })) ids.push(call);
  const added = ids.filter((id) => !emptyCalls.includes(id));
  if (added.length > 0) return { emptyCalls: [...emptyCalls, ...added] };
  const foodCall = report.internal_temp === undefined ? undefined : findFoodCall(before, now);
  return foodCall && foodCall !== before.foodCall ? { foodCall } : {};
}

/** A hub's cook as its food has it: what was called for outside the food is still to come. */
export function withoutEmptyCalls(process: CookProcess): CookProcess {
  const next = findEmptyCall(process);
  if (!next) return process;
  const state_notification = { notification_id: next.notification_id, is_running: 1 };
  return { ...process, state_notification, triggered_notification: undefined };
}
