import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { DAY_MS } from '@/base/time/days';
import { hasNoTimeLeft, needsUserAction } from '@/devices/cooks/ovenEnd';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { CookerState } from '@/state/device/types';
import { type ExpectedEnd, getExpectedEnd } from '@/state/process/cookEnd';
import type { CookerProcess, CookerStageReport, CookProcess, OvenProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { isRecipeCookOnThisPhone } from './lifecycle';

const { ATTENDED_BLOCK, DELAY_START, PREHEAT, KEEP_WARM, DONE, ERROR } = ApplianceSessionState;

function getExpectedOvenEnd(process: OvenProcess): ExpectedEnd | undefined {
  const { applianceSession, cookingSessions, timestamp = 0 } = process;
  const { state, state_remaining_time: stageSec = 0 } = applianceSession ?? {};
  const { remaining_cooking_time: cookSec = 0, settings } = cookingSessions?.[0] ?? {};
  const isPreparing = state === DELAY_START || state === PREHEAT;
  const leftSec = isPreparing ? stageSec + cookSec : Math.max(stageSec, cookSec);
  if (!isKnownTime(leftSec)) return undefined;
  // If the user still has to do something for the food, the oven may end the cook early. For a recipe, the end is then
  // only an estimate, because the next steps depend on the food. For a manual cook, this doesn't matter: a user who
  // finds the oven off also sees the food.
  const waitsForUser = isRecipeCookOnThisPhone(process) && needsUserAction(process);
  return { at: timestamp + leftSec * 1000, isEstimate: !!settings?.probe?.probe_address || waitsForUser };
}

/** Stages before the cooking time begins. A cooker doesn't know how long they will take. */
const preparations: readonly (number | undefined)[] = [
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
  OPERATING_STATE.BUILD_PRESSURE,
];

export function getCookerStageReport(cook: CookerState, now: number): CookerStageReport {
  const { operating_state: operatingState, state_remaining_time: stageSec = 0, cooking_time = 0 } = cook;
  const isPreparing = preparations.includes(operatingState);
  const leftSec = isPreparing ? stageSec + cooking_time : stageSec;
  const isEndless = !isPreparing && cook.cooking_method === COOKING_METHOD.SEAR_SAUTE;
  return { operatingState, until: (getReportTime(cook) ?? now) + leftSec * 1000, isEndless };
}

function getExpectedCookerEnd(process: CookerProcess): ExpectedEnd | undefined {
  const { lastWord } = process;
  if (!lastWord) return undefined;
  const { operatingState, until } = lastWord;
  // The end is only an estimate while the cooker is stopped, because the cooking time doesn't run.
  const isStopped = operatingState === OPERATING_STATE.STOP;
  return {
    at: until,
    isEstimate: isStopped || (isRecipeCookOnThisPhone(process) && preparations.includes(operatingState)),
  };
}

/**
 * Returns the expected end of a cook, according to its appliance's last report. Undefined if that is unknown, for
 * example while the temperature of a brisket stalls.
 */
export function getExpectedCookEnd(state: RootState, process: CookProcess): ExpectedEnd | undefined {
  const model = modelNumberSelector(state, { deviceId: process.deviceId });
  if (smartToafTypes.includes(model)) return getExpectedOvenEnd(process);
  return thermometerTypes.includes(model) ? getExpectedEnd(process) : getExpectedCookerEnd(process);
}

/**
 * Whether an oven's cook was over anyway before the oven went offline, so that nothing is lost. Users may unplug the
 * oven after the meal.
 */
export function isCookTimeOver(state: RootState, process: OvenProcess, now: number): boolean {
  if (hasNoTimeLeft(process.cookingSessions?.[0])) return true;
  const end = getExpectedCookEnd(state, process);
  return !!end && !end.isEstimate && end.at <= now && !isRecipeCookOnThisPhone(process);
}

/**
 * How long an appliance may still heat after the expected end, in ms. While it waits for the user or prepares the cook,
 * the cooking time doesn't run.
 */
const PATIENCE_MS = 1_800_000;

/** In these states, an oven has switched its heat off. */
const coldStates: readonly (string | undefined)[] = [DONE, ERROR];
/**
 * In these states, an oven may heat long after the expected end. The user may have pressed Start since, or the oven
 * keeps the food warm.
 */
const openStates: readonly (string | undefined)[] = [ATTENDED_BLOCK, KEEP_WARM];

function isOvenCold(state: RootState, process: OvenProcess, now: number): boolean {
  const { applianceSession, cookingSessions } = process;
  if (!applianceSession || coldStates.includes(applianceSession.state)) return !!applianceSession;
  const { keep_warm, probe } = cookingSessions?.[0]?.settings ?? {};
  if (openStates.includes(applianceSession.state) || keep_warm) return false;
  if (hasNoTimeLeft(cookingSessions?.[0])) return true;
  const end = probe?.probe_address ? undefined : getExpectedCookEnd(state, process);
  return !!end && end.at + (needsUserAction(process) ? PATIENCE_MS : 0) <= now;
}

/** In these stages, a cooker may heat at any time, because someone can press its buttons. */
const openStages: readonly (number | undefined)[] = [
  OPERATING_STATE.PENDING_COOKING,
  OPERATING_STATE.STOP,
  OPERATING_STATE.KEEP_WARM,
];

function isCookerCold(state: RootState, { deviceId, data, lastWord }: CookerProcess, now: number): boolean {
  if (!lastWord || lastWord.isEndless || openStages.includes(lastWord.operatingState)) return false;
  // Whether the cooker keeps the food warm after the cook. Also check its current settings, because the user may have
  // changed them during the cook.
  const keepsWarm = data?.state.keep_warm || deviceSelector(state, { deviceId })?.state?.keep_warm;
  const toleranceMs = preparations.includes(lastWord.operatingState) ? PATIENCE_MS : 0;
  return !keepsWarm && lastWord.until + toleranceMs <= now;
}

/**
 * Whether an oven or a cooker that is offline can't be heating any more. Then the user can remove its cook without
 * plugging the appliance in again.
 */
export function hasStoppedHeating(state: RootState, process: CookProcess, now: number): boolean {
  const { deviceId = '' } = process;
  if (isConnectedSelector(state, { deviceId })) return false;
  const model = modelNumberSelector(state, { deviceId });
  if (smartToafTypes.includes(model)) return isOvenCold(state, process, now);
  return smartCookerTypes.includes(model) && isCookerCold(state, process, now);
}

/**
 * How long after its expected end the outcome of a cook matters to the user, in ms. After that, they have eaten
 * something else.
 */
const MEAL_MS = 6 * 3600_000;

/**
 * Returns the time in ms until which the outcome of a cook matters to the user. If the cook has no known end, that is a
 * day after its last report.
 */
export function getOutcomeExpiry(state: RootState, process: CookProcess, now: number): number {
  const { timestamp: lastReportAt = now } = process;
  const end = getExpectedCookEnd(state, process);
  return end ? end.at + MEAL_MS : lastReportAt + DAY_MS;
}
