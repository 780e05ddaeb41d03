import { COOKING_METHOD } from '@/base/catalogue/cookerCodes';
import { getTimerSeconds } from '@/base/catalogue/cookerStatus';
import { findCookerTimer } from '@/devices/cooks/tracking/stepTimers';
import { deviceStateSelector } from '@/state/device/selectors';
import {
  activeStepActionTimerSelector,
  allTimersSelector,
  timersForAllStepsSelector,
} from '@/state/globalTimer/selectors';
import { type GuidedTimer, NO_END } from '@/state/globalTimer/types';
import { isCookConnectedSelector } from '@/state/process/cookConnection';
import type { RootState } from '@/state/slices';
import type { Cooker } from '../../../simulator/appliances/cooker/cooker';
import type { Oven } from '../../../simulator/appliances/oven/oven';
import type { Home } from './homeSimulation';
import type { Reminder, Reminders } from './reminders';

/**
 * Allowed difference in seconds. Reports arrive a little late, and the phone and an oven don't correct small
 * differences.
 */
const LEEWAY_SEC = 15;
/** How long the phone must have been connected to know the appliance's current state. */
const STATE_KNOWN_AFTER_MS = 15_000;

const pressureMethods: readonly number[] = [COOKING_METHOD.PRESSURE, COOKING_METHOD.STERILIZE];
/**
 * Whether the cooker is under pressure, so that it can't be opened even if its time is over. The app knows that without
 * a report.
 */
const isUnderPressure = ({ cook }: Cooker): boolean => pressureMethods.includes(cook.cooking_method);

/** Returns the remaining time of the current step, in seconds. Undefined while the appliance isn't counting. */
function readCooker(cooker: Cooker): number | undefined {
  return cooker.state === 'cooking' ? Number(cooker.reportState().state_remaining_time) : undefined;
}
/**
 * Returns the remaining time until the oven's next alert, in seconds. "unknown" if the oven is still cooking after its
 * last alert. Undefined while it isn't counting.
 */
function readOven({ cook, cavity }: Oven): number | 'unknown' | undefined {
  const countdown = cook?.report(cavity).state_notification as Record<string, number> | null | undefined;
  if (!countdown) return cook?.stage === 'cooking' ? 'unknown' : undefined;
  return countdown.is_running ? countdown.remaining_time : undefined;
}

const isCounting = ({ initial, timerFinished, pause, endTimestamp = NO_END }: GuidedTimer): boolean =>
  !initial && !timerFinished && !pause && endTimestamp < NO_END && endTimestamp > Date.now();

/** Returns the recipe that uses an appliance, as the phone knows it, and the timer that belongs to the appliance. */
export function findRecipe(state: RootState, { id, kind }: Cooker | Oven) {
  const found = Object.entries(state.GuidedCooking.guidedSessions).find(
    ([, { connectedDevices }]) => connectedDevices?.[id],
  );
  if (!found) return undefined;
  const [guidedId, { connectedDevices }] = found;
  const timer =
    kind === 'oven'
      ? activeStepActionTimerSelector(state, { guidedId })
      : findCookerTimer(timersForAllStepsSelector(state, { guidedId }));
  const sessionId = kind === 'oven' ? guidedId : String(connectedDevices?.[id]?.sessionId);
  return { guidedId, sessionId, timer: timer?.smart ? timer : undefined };
}

/** Whether an appliance has this cook, even if it is waiting for the user. */
export const hasCook = (appliance: Cooker | Oven, sessionId: string): boolean =>
  sessionId === String(appliance.kind === 'oven' ? appliance.cook?.id : appliance.cook.session_id);

/** Compares the phone's times and reminders with the appliances' own times. */
export function createCountdownCheck(home: Home) {
  const { getState, ovens, cookers } = home;
  /**
   * When the phone's current connection to an appliance began, by the appliance's id. Removed when the connection is
   * interrupted.
   */
  const connectedSince = new Map<string, number>();

  function checkRecipe(appliance: Cooker | Oven): string[] {
    const { sessionId = '', timer } = findRecipe(getState(), appliance) ?? {};
    if (!timer || !isCounting(timer)) return [];
    const shown = Math.round(((timer.endTimestamp ?? 0) - Date.now()) / 1000);
    const isOven = appliance.kind === 'oven';
    const stage = isOven ? appliance.cook?.stage : appliance.state;
    const complaintStart = `The recipe counts down ${shown} s, and ${appliance.id}`;
    if (!hasCook(appliance, sessionId)) return [`${complaintStart} has another cook, or none`];
    const real = isOven ? readOven(appliance) : readCooker(appliance);
    if (real === 'unknown' || Math.abs(shown - (real ?? 0)) < LEEWAY_SEC) return [];
    return [
      real === undefined
        ? `${complaintStart} is in the stage "${stage}"`
        : `${complaintStart} has ${real} s left`,
    ];
  }

  /** Checks the time on a cooker's page and cards. */
  function checkPage(cooker: Cooker): string[] {
    const real = readCooker(cooker);
    const state = deviceStateSelector(getState(), { deviceId: cooker.id });
    const shown = state && getTimerSeconds(state, Date.now());
    const isTrue = real === undefined || (shown !== undefined && Math.abs(shown - real) < LEEWAY_SEC);
    return isTrue ? [] : [`The page of ${cooker.id} shows ${shown} s, and ${real} s are left`];
  }

  const isConnected = ({ id }: Cooker | Oven) => isCookConnectedSelector(getState(), { deviceId: id });

  /** Whether the food of a cooker's recipe will still be cooking or under pressure this many seconds from now. */
  function isTooEarly(cooker: Cooker, seconds: number): boolean {
    const { sessionId = '' } = findRecipe(getState(), cooker) ?? {};
    const isBusy = !['standby', 'done', 'keepWarm'].includes(cooker.state) && hasCook(cooker, sessionId);
    const left = readCooker(cooker) ?? Number.POSITIVE_INFINITY;
    return isBusy && (isUnderPressure(cooker) || left - seconds > LEEWAY_SEC);
  }

  const isStateKnown = ({ id }: Cooker | Oven) =>
    Date.now() - (connectedSince.get(id) ?? Date.now()) > STATE_KNOWN_AFTER_MS;

  return {
    watch() {
      for (const appliance of [...ovens, ...cookers]) {
        const isUndisturbed =
          isConnected(appliance) && appliance.isOnline && home.isClockRight() && !home.isAsleep();
        if (!isUndisturbed) connectedSince.delete(appliance.id);
        else if (!connectedSince.has(appliance.id)) connectedSince.set(appliance.id, Date.now());
      }
    },
    checkNow: (): string[] => [
      ...[...ovens, ...cookers].filter(isConnected).flatMap(checkRecipe),
      ...cookers.filter(isConnected).flatMap(checkPage),
    ],
    /** Checks the scheduled reminders before they are due, because few cooks run undisturbed for so long. */
    checkReminders: ({ find }: Reminders): string[] =>
      cookers.filter(isConnected).flatMap((cooker) => {
        const { time, hasFired } = find(findRecipe(getState(), cooker)?.timer?.timerId ?? '') ?? {};
        const seconds = Math.round(((time ?? 0) - Date.now()) / 1000);
        return time && !hasFired && isTooEarly(cooker, seconds)
          ? [`The phone is to ring in ${seconds} s for ${cooker.id}, which has ${readCooker(cooker)} s left`]
          : [];
      }),
    /**
     * Checks a reminder that the phone has just shown. If a recipe's timer belongs to a cooker, it may only end when
     * the cooker has finished the step.
     */
    checkShownReminder({ notification: { id: timerId, data } }: Reminder): string[] {
      const timer = allTimersSelector(getState())[data.groupId ?? '']?.[timerId];
      const cooker = cookers.find((candidate) => findRecipe(getState(), candidate)?.timer === timer);
      if (!timer?.smart || !cooker) return [];
      return isTooEarly(cooker, 0) && (isUnderPressure(cooker) || isStateKnown(cooker))
        ? [`The phone alerts the user to ${cooker.id}, which is in the state "${cooker.state}"`]
        : [];
    },
  };
}
