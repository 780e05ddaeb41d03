import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import {
  ApplianceSessionState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import type { OvenSession } from '@/state/device/cookReports';
import type { OvenProcess } from '@/state/process/types';
import { cookingTimerPausedReasons, validOperatingWarnings } from './progress';

/** Length in seconds of the countdown that is shown before the oven stops waiting for the user. */
export const MAX_IDLE_TIME = 60;

/** Problems with which a probe no longer controls its cook. */
const probeFailures: readonly (number | undefined)[] = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.ERROR,
  SessionProbeStatus.OVERHEAT,
];

/** Whether this is a real remaining time. An oven that doesn't know the time reports 99 hours or more. */
export const isTimeLeft = (seconds: number | undefined): seconds is number =>
  !!seconds && seconds < VALID_COOK_TIME_LIMIT_SEC;

/** Returns the seconds until the next alert. 0 if the alert has already sounded. */
function getAlertTime({ state_notification: alert }: OvenSession) {
  if (!alert) return undefined;
  if (alert.last_notification) return 0;
  const isRunning = !!alert.is_running && !!alert.notification_id;
  return isRunning && isTimeLeft(alert.remaining_time) ? alert.remaining_time : undefined;
}

/** Reads the state of a cook from an oven's reports. */
export function readActiveCook({ applianceSession, cookingSessions }: OvenProcess = {}) {
  const cook = cookingSessions?.[0] ?? {};
  const { state, state_reason: reason = StateReason.NONE, operating_warning: warning } = cook;
  const { cooking_methods: methods = [], probe } = cook.settings ?? {};
  const appliance = applianceSession?.state;
  const isPausedState = state === SessionCookingState.PAUSE;
  const isWaiting = isPausedState || reason === StateReason.EXTEND_WAITING_FOOD_INSERTION;
  /** Settings of the current method, or of the first method if the current one is unknown. */
  const currentCookSetting = methods.find(({ method_id }) => method_id === cook.method_id) ?? methods[0];
  // Use the oven's remaining time, which applies to the current method. If a probe ends the cook, or the oven is done,
  // use the cook's remaining time instead.
  const isMethodTimeUsed = appliance !== ApplianceSessionState.DONE && !probe?.probe_address;
  const time = (isMethodTimeUsed ? applianceSession : cook)?.state_remaining_time;
  return {
    currentCookSetting,
    /** Whether the user must fix something before the cook continues. */
    isPaused: isWaiting && validOperatingWarnings.includes(warning),
    isProbeActive: !!probe?.probe_address && !probeFailures.includes(cook.probe_status),
    /** Whether the food is done and must be taken out. */
    isRemoveFood: state === SessionCookingState.COOKING_DONE && reason === StateReason.WAITING_FOOD_REMOVAL,
    hasError: state === SessionCookingState.TERMINATED || !!cook.operating_error,
    isKeepWarm: state === SessionCookingState.KEEP_WARM,
    isToast: currentCookSetting?.cooking_method === CookingMethod.Toast,
    isAdjustInSeconds: !!currentCookSetting?.adjust_in_seconds,
    /** Whether the first of two methods is over and the user must start the second one. */
    isWaitingSecondCook:
      isPausedState && reason === StateReason.WAITING_APPLIANCE_START && methods.length === 2,
    isPreheating:
      appliance === ApplianceSessionState.PREHEAT || appliance === ApplianceSessionState.PREHEAT_DONE,
    /** Whether the oven asks the user to touch it, to make sure that somebody is nearby. */
    isLocalAckWarning: warning === OPERATING_WARNING.IDLE_WARNING && !!cook.local_ack_timer,
    isCookingTimerPaused: cookingTimerPausedReasons.includes(reason) && !cook.temp_based,
    /** Remaining seconds of the oven's state at its last report. 0 if the oven doesn't know them. */
    stateRemainingTime: isTimeLeft(time) ? time : 0,
    stateNotificationRemainingTime: getAlertTime(cook),
  };
}

interface ActiveCookData {
  process: OvenProcess | undefined;
  isConnected: boolean;
  /** Whether the end of this cook has already been celebrated. */
  hasShownConfetti: boolean | undefined;
  /** Whether the cook's current step has instructions for the user. */
  hasStep: boolean;
}

/** Returns how to show a running cook, and what the user can do with it. */
export function getActiveCook({ process, isConnected, hasShownConfetti, hasStep }: ActiveCookData) {
  const cook = readActiveCook(process);
  const { state, operating_warning: warning } = process?.cookingSessions?.[0] ?? {};
  const { isKeepWarm, hasError, isPaused, isToast, isAdjustInSeconds } = cook;
  // Food that is kept warm is also done. Show the finished cook first, until its end has been celebrated.
  const isCompleted = state === SessionCookingState.COMPLETE || (isKeepWarm && !hasShownConfetti);
  const isReady =
    process?.applianceSession?.state === ApplianceSessionState.PREHEAT_DONE &&
    !validOperatingWarnings.includes(warning);
  return {
    ...cook,
    isCompleted,
    /** Whether the controls are disabled. */
    isDisabled: !isConnected || hasError || isPaused,
    /** Whether the title is dimmed. */
    isDimmed: !isConnected || cook.isRemoveFood || isReady,
    /** Whether the oven waits for the user to do the current step. */
    isActiveStep: hasStep && !isPaused && !hasError,
    /** Whether time and temperature can be changed. */
    isCookSettingsVisible:
      !isKeepWarm &&
      !isCompleted &&
      !hasError &&
      state !== SessionCookingState.REST &&
      !isToast &&
      !isAdjustInSeconds &&
      !!cook.currentCookSetting,
  };
}

export type ActiveCook = ReturnType<typeof getActiveCook>;
