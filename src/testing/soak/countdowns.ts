import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getLiveSeconds } from '@/base/catalogue/cookerStatus';
import { findLedTimer } from '@/devices/cooks/tracking/stepTimers';
import { deviceStateSelector } from '@/state/device/selectors';
import {
  activeStepActionTimerSelector,
  allTimersSelector,
  timersForAllStepsSelector,
} from '@/state/globalTimer/selectors';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';
import { isCookHeardSelector } from '@/state/process/heard';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Home } from './home';
import type { Reminder, Reminders } from './reminders';

/** Reports take a moment to come, and the phone and an oven count on by themselves while they are nearly together. */
const LEEWAY_SEC = 15;
/** Then the phone has heard how things stand. */
const HEARD_MS = 15_000;

const pressureMethods: readonly number[] = [COOKING_METHOD.PRESSURE, COOKING_METHOD.STERILIZE];
/** Nobody can open such a pot, also when its time is over, and the app knows that without hearing it. */
const isUnderPressure = ({ cook }: Cooker): boolean => pressureMethods.includes(cook.cooking_method);

/** What an appliance still has to count in the step that it cooks, in seconds; nothing while it doesn't count. */
function readCooker(cooker: Cooker): number | undefined {
  return cooker.state === 'cooking' ? Number(cooker.reportState().state_remaining_time) : undefined;
}
/** With its last alert behind it an oven bakes on without a time of the step. */
function readOven({ cook, cavity }: Oven): number | 'unknown' | undefined {
  const countdown = cook?.report(cavity).state_notification as Record<string, number> | null | undefined;
  if (!countdown) return cook?.stage === 'cooking' ? 'unknown' : undefined;
  return countdown.is_running ? countdown.remaining_time : undefined;
}

const isCounting = ({ initial, timerFinished, pause, endTimestamp = NO_END }: GuidedTimer): boolean =>
  !initial && !timerFinished && !pause && endTimestamp < NO_END && endTimestamp > Date.now();

/** The recipe that an appliance cooks for, as the phone sees it, and the timer that goes with the appliance. */
export function findRecipe(state: RootState, { id, kind }: Cooker | Oven) {
  const found = Object.entries(state.GuidedCooking.guidedSessions).find(
    ([, { connectedDevices }]) => connectedDevices?.[id],
  );
  if (!found) return undefined;
  const [guidedId, { connectedDevices }] = found;
  const timer =
    kind === 'oven'
      ? activeStepActionTimerSelector(state, { guidedId })
      : findLedTimer(timersForAllStepsSelector(state, { guidedId }));
  const sessionId = kind === 'oven' ? guidedId : String(connectedDevices?.[id]?.sessionId);
  return { guidedId, sessionId, timer: timer?.smart ? timer : undefined };
}

/** Whether an appliance has this cook, be it that it waits for somebody. */
export const hasCook = (appliance: Cooker | Oven, sessionId: string): boolean =>
  sessionId === String(appliance.kind === 'oven' ? appliance.cook?.id : appliance.cook.session_id);

/** Compares the times that the phone shows and rings by with those of the appliances. */
export function createCountdownVerdict(home: Home) {
  const { getState, ovens, cookers } = home;
  /** Since when the phone has heard an appliance without a break. */
  const heardSince = new Map<string, number>();

  function judgeRecipe(appliance: Cooker | Oven): string[] {
    const { sessionId = '', timer } = findRecipe(getState(), appliance) ?? {};
    if (!timer || !isCounting(timer)) return [];
    const shown = Math.round(((timer.endTimestamp ?? 0) - Date.now()) / 1000);
    const isOven = appliance.kind === 'oven';
    const stage = isOven ? appliance.cook?.stage : appliance.state;
    const what = `The recipe counts down ${shown} s, and ${appliance.id}`;
    if (!hasCook(appliance, sessionId)) return [`${what} has another cook, or none`];
    const real = isOven ? readOven(appliance) : readCooker(appliance);
    if (real === 'unknown' || Math.abs(shown - (real ?? 0)) < LEEWAY_SEC) return [];
    return [real === undefined ? `${what} is in the stage "${stage}"` : `${what} has ${real} s left`];
  }

  /** The time on a cooker's own page and cards. */
  function judgePage(cooker: Cooker): string[] {
    const real = readCooker(cooker);
    const state = deviceStateSelector(getState(), { deviceId: cooker.id });
    const shown = state && getLiveSeconds(state, Date.now());
    const isTrue = real === undefined || (shown !== undefined && Math.abs(shown - real) < LEEWAY_SEC);
    return isTrue ? [] : [`The page of ${cooker.id} shows ${shown} s, and ${real} s are left`];
  }

  const isHeard = ({ id }: Cooker | Oven) => isCookHeardSelector(getState(), { deviceId: id });

  /** Whether the food of a cooker's recipe isn't done, or can't be reached, so many seconds from now. */
  function isTooEarly(cooker: Cooker, seconds: number): boolean {
    const { sessionId = '' } = findRecipe(getState(), cooker) ?? {};
    const isBusy = !['standby', 'done', 'keepWarm'].includes(cooker.state) && hasCook(cooker, sessionId);
    const left = readCooker(cooker) ?? Number.POSITIVE_INFINITY;
    return isBusy && (isUnderPressure(cooker) || left - seconds > LEEWAY_SEC);
  }

  /** Whether nobody can have told the phone better. */
  const isWellHeard = ({ id }: Cooker | Oven) => Date.now() - (heardSince.get(id) ?? Date.now()) > HEARD_MS;

  return {
    watch() {
      for (const appliance of [...ovens, ...cookers]) {
        const isCalm = isHeard(appliance) && appliance.isOnline && home.isClockRight() && !home.isAsleep();
        if (!isCalm) heardSince.delete(appliance.id);
        else if (!heardSince.has(appliance.id)) heardSince.set(appliance.id, Date.now());
      }
    },
    /** What is wrong at this moment. */
    judgeNow: (): string[] => [
      ...[...ovens, ...cookers].filter(isHeard).flatMap(judgeRecipe),
      ...cookers.filter(isHeard).flatMap(judgePage),
    ],
    /** The same of what the phone has yet to ring for: few cooks come to their end before something happens. */
    judgeReminders: ({ find }: Reminders): string[] =>
      cookers.filter(isHeard).flatMap((cooker) => {
        const { time, hasRung } = find(findRecipe(getState(), cooker)?.timer?.timerId ?? '') ?? {};
        const seconds = Math.round(((time ?? 0) - Date.now()) / 1000);
        return time && !hasRung && isTooEarly(cooker, seconds)
          ? [`The phone is to ring in ${seconds} s for ${cooker.id}, which has ${readCooker(cooker)} s left`]
          : [];
      }),
    /** A recipe's timer that goes with a cooker rings only when the cooker is done with the step. */
    judgeRing({ notification: { id: timerId, data } }: Reminder): string[] {
      const timer = allTimersSelector(getState())[data.groupId ?? '']?.[timerId];
      const cooker = cookers.find((candidate) => findRecipe(getState(), candidate)?.timer === timer);
      if (!timer?.smart || !cooker) return [];
      return isTooEarly(cooker, 0) && (isUnderPressure(cooker) || isWellHeard(cooker))
        ? [`The phone rings for ${cooker.id}, which is in the state "${cooker.state}"`]
        : [];
    },
  };
}
