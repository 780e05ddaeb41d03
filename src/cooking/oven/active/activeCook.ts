import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { CookingMethod } from '@/base/catalogue/ovenCodes';
import {
  ApplianceSessionState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import type { CookProcess } from '@/state/process/types';
import { cookingTimerPausedReasons, validOperatingWarnings } from './progress';

/** Seconds. The end of a wait is counted down from here on. */
export const MAX_IDLE_TIME = 60;

/** With one of these a probe doesn't steer its cook. */
const probeFailures: readonly (number | undefined)[] = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.ERROR,
  SessionProbeStatus.OVERHEAT,
];

/** A time that the oven knows: it says hours for one that it doesn't. */
export const isTimeLeft = (seconds: number | undefined): seconds is number =>
  !!seconds && seconds < VALID_COOK_TIME_LIMIT_SEC;

/** Seconds until the alert that runs; 0 for one that has sounded. */
function getAlertTime({ state_notification: alert }: NonNullable<CookProcess['cookingSessions']>[number]) {
  if (!alert) return undefined;
  if (alert.last_notification) return 0;
  const isRunning = !!alert.is_running && !!alert.notification_id;
  return isRunning && isTimeLeft(alert.remaining_time) ? alert.remaining_time : undefined;
}

/** What an oven's reports say of its cook. */
export function readActiveCook({ applianceSession, cookingSessions }: CookProcess = {}) {
  const cook = cookingSessions?.[0] ?? {};
  const { state, state_reason: reason = StateReason.NONE, operating_warning: warning } = cook;
  const { cooking_methods: methods = [], probe } = cook.settings ?? {};
  const appliance = applianceSession?.state;
  const isPausedState = state === SessionCookingState.PAUSE;
  const isWaiting = isPausedState || reason === StateReason.EXTEND_WAITING_FOOD_INSERTION;
  /** The method that runs. */
  const currentCookSetting = methods.find(({ method_id }) => method_id === cook.method_id) ?? methods[0];
  // The oven's own time is that of its method, which a probe makes pointless.
  const isOvensTime = appliance !== ApplianceSessionState.DONE && !probe?.probe_address;
  const time = (isOvensTime ? applianceSession : cook)?.state_remaining_time;
  return {
    currentCookSetting,
    /** Something has to be put right before it goes on. */
    isPaused: isWaiting && validOperatingWarnings.includes(warning),
    isProbeActive: !!probe?.probe_address && !probeFailures.includes(cook.probe_status),
    /** The food is done and has to come out. */
    isRemoveFood: state === SessionCookingState.COOKING_DONE && reason === StateReason.WAITING_FOOD_REMOVAL,
    hasError: state === SessionCookingState.TERMINATED || !!cook.operating_error,
    isKeepWarm: state === SessionCookingState.KEEP_WARM,
    isToast: currentCookSetting?.cooking_method === CookingMethod.Toast,
    isAdjustInSeconds: !!currentCookSetting?.adjust_in_seconds,
    /** The first of two methods is over, and somebody has to start the second one. */
    isWaitingSecondCook:
      isPausedState && reason === StateReason.WAITING_APPLIANCE_START && methods.length === 2,
    isPreheating:
      appliance === ApplianceSessionState.PREHEAT || appliance === ApplianceSessionState.PREHEAT_DONE,
    /** The oven wants to know at its door that somebody is near. */
    isLocalAckWarning: warning === OPERATING_WARNING.IDLE_WARNING && !!cook.local_ack_timer,
    isCookingTimerPaused: cookingTimerPausedReasons.includes(reason) && !cook.temp_based,
    /** Seconds that were left of the oven's state when it reported; 0 when it doesn't know. */
    stateRemainingTime: isTimeLeft(time) ? time : 0,
    stateNotificationRemainingTime: getAlertTime(cook),
  };
}

interface Facts {
  process: CookProcess | undefined;
  /** Whether the oven is reached. */
  isConnected: boolean;
  /** The end of this cook has been celebrated. */
  hasShownConfetti: boolean | undefined;
  /** A step of the cook has words for what the user should do. */
  hasStep: boolean;
}

/** How a running cook is shown, and what can be done with it. */
export function getActiveCook({ process, isConnected, hasShownConfetti, hasStep }: Facts) {
  const cook = readActiveCook(process);
  const { state, operating_warning: warning } = process?.cookingSessions?.[0] ?? {};
  const { isKeepWarm, hasError, isPaused, isToast, isAdjustInSeconds } = cook;
  // Food that is kept warm is done, too, which is said first.
  const isCompleted = state === SessionCookingState.COMPLETE || (isKeepWarm && !hasShownConfetti);
  const isReady =
    process?.applianceSession?.state === ApplianceSessionState.PREHEAT_DONE &&
    !validOperatingWarnings.includes(warning);
  return {
    ...cook,
    isCompleted,
    /** The controls are of no use. */
    isDisabled: !isConnected || hasError || isPaused,
    /** The title is faded. */
    isDimmed: !isConnected || cook.isRemoveFood || isReady,
    /** The oven waits for the user. */
    isActiveStep: hasStep && !isPaused && !hasError,
    /** Time and temperature can be changed. */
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
