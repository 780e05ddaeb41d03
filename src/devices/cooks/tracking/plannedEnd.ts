import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { COOKING_METHOD, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { getReportTime } from '@/base/catalogue/cookerStatus';
import { ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { isKnownTime } from '@/base/catalogue/probeDisplay';
import { DAY_MS } from '@/base/time/days';
import { hasNoTimeLeft, needsSomebody } from '@/devices/cooks/ovenEnd';
import { isConnectedSelector } from '@/state/device/reachability';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { CookState } from '@/state/device/types';
import { getHubEnd, type PlannedEnd } from '@/state/process/cookEnd';
import type { CookerWord, CookProcess } from '@/state/process/types';
import type { RootState } from '@/state/slices';
import { isLedHere } from './lifecycle';

const { ATTENDED_BLOCK, DELAY_START, PREHEAT, KEEP_WARM, DONE, ERROR } = ApplianceSessionState;

function planOven(process: CookProcess): PlannedEnd | undefined {
  const { applianceSession, cookingSessions, timestamp = 0 } = process;
  const { state, state_remaining_time: stageSec = 0 } = applianceSession ?? {};
  const { remaining_cooking_time: cookSec = 0, settings } = cookingSessions?.[0] ?? {};
  const isPreparing = state === DELAY_START || state === PREHEAT;
  const leftSec = isPreparing ? stageSec + cookSec : Math.max(stageSec, cookSec);
  if (!isKnownTime(leftSec)) return undefined;
  // Who finds the oven off with the food in sight needs no alert. A recipe has steps that wait for it.
  const waitsForSomebody = isLedHere(process) && needsSomebody(process);
  return { at: timestamp + leftSec * 1000, isGuess: !!settings?.probe?.probe_address || waitsForSomebody };
}

/** The cooking time begins after these. How long they take, or the heating that comes after them, no cooker knows. */
const preparations: readonly (number | undefined)[] = [
  OPERATING_STATE.DELAY_START,
  OPERATING_STATE.PREHEATING,
  OPERATING_STATE.PREHEAT_DONE,
  OPERATING_STATE.BUILD_PRESSURE,
];

/** What a cooker says of its cook's end. */
export function readCookerWord(cook: CookState, now: number): CookerWord {
  const { operating_state: operatingState, state_remaining_time: stageSec = 0, cooking_time = 0 } = cook;
  const isPreparing = preparations.includes(operatingState);
  const leftSec = isPreparing ? stageSec + cooking_time : stageSec;
  const isEndless = !isPreparing && cook.cooking_method === COOKING_METHOD.SEAR_SAUTE;
  return { operatingState, until: (getReportTime(cook) ?? now) + leftSec * 1000, isEndless };
}

function planCooker(process: CookProcess): PlannedEnd | undefined {
  const { lastWord } = process;
  if (!lastWord) return undefined;
  const { operatingState, until } = lastWord;
  // The time of one that stands doesn't run.
  const isStanding = operatingState === OPERATING_STATE.STOP;
  return { at: until, isGuess: isStanding || (isLedHere(process) && preparations.includes(operatingState)) };
}

/** When a cook was to be at its end, by what its appliance has last told of it; nothing where that can't be told, as in a brisket's stall. */
export function getPlannedEnd(state: RootState, process: CookProcess): PlannedEnd | undefined {
  const model = modelNumberSelector(state, { deviceId: process.deviceId });
  if (smartToafTypes.includes(model)) return planOven(process);
  return thermometerTypes.includes(model) ? getHubEnd(process) : planCooker(process);
}

/** Whether an oven that nobody hears any more has taken nothing along: people unplug it after dinner. */
export function hasHadItsTime(state: RootState, process: CookProcess, now: number): boolean {
  if (hasNoTimeLeft(process.cookingSessions?.[0])) return true;
  const end = getPlannedEnd(state, process);
  return !!end && !end.isGuess && end.at <= now && !isLedHere(process);
}

/** So long an appliance waits for somebody, or prepares the cook, while the time of that stands still. */
const PATIENCE_MS = 1_800_000;

/** An oven has switched its heat off. */
const coldStates: readonly (string | undefined)[] = [DONE, ERROR];
/** It may have begun with these, or go on with them, for long after the cook's time. */
const openStates: readonly (string | undefined)[] = [ATTENDED_BLOCK, KEEP_WARM];

function isOvenCold(state: RootState, process: CookProcess, now: number): boolean {
  const { applianceSession, cookingSessions } = process;
  if (!applianceSession || coldStates.includes(applianceSession.state)) return !!applianceSession;
  const { keep_warm, probe } = cookingSessions?.[0]?.settings ?? {};
  if (openStates.includes(applianceSession.state) || keep_warm) return false;
  if (hasNoTimeLeft(cookingSessions?.[0])) return true;
  const end = probe?.probe_address ? undefined : getPlannedEnd(state, process);
  return !!end && end.at + (needsSomebody(process) ? PATIENCE_MS : 0) <= now;
}

/** The same of a cooker, which somebody can let go on by its key. */
const openStages: readonly (number | undefined)[] = [
  OPERATING_STATE.PENDING_COOKING,
  OPERATING_STATE.STOP,
  OPERATING_STATE.KEEP_WARM,
];

function isCookerCold(state: RootState, { deviceId, data, lastWord }: CookProcess, now: number): boolean {
  if (!lastWord || lastWord.isEndless || openStages.includes(lastWord.operatingState)) return false;
  // Somebody may have asked for the warmth, or against it, while it cooked.
  const keepsWarm = data?.state.keep_warm || deviceSelector(state, { deviceId })?.state?.keep_warm;
  const patience = preparations.includes(lastWord.operatingState) ? PATIENCE_MS : 0;
  return !keepsWarm && lastWord.until + patience <= now;
}

/**
 * Whether an oven or a cooker that nobody hears any more has no heat on by now: nobody must have to plug it in again to put away what it
 * has cooked.
 */
export function isColdByNow(state: RootState, process: CookProcess, now: number): boolean {
  const { deviceId = '' } = process;
  if (isConnectedSelector(state, { deviceId })) return false;
  const model = modelNumberSelector(state, { deviceId });
  if (smartToafTypes.includes(model)) return isOvenCold(state, process, now);
  return smartCookerTypes.includes(model) && isCookerCold(state, process, now);
}

/** A person who hears of an end so much later has eaten something else. */
const MEAL_MS = 6 * 3600_000;

/** Until when people want to know what became of a cook, in ms. Of one without a known end they do for a day. */
export function getNewsEnd(state: RootState, process: CookProcess, now: number): number {
  const { timestamp: heardAt = now } = process;
  const end = getPlannedEnd(state, process);
  return end ? end.at + MEAL_MS : heardAt + DAY_MS;
}
