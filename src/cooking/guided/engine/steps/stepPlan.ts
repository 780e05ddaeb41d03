import { getCommandObjTypes } from '@/state/guidedCooking/lookups';
import {
  GUIDED_COOKING_COMMAND_TYPE,
  GUIDED_COOKING_COMMANDS,
  GUIDED_COOKING_THERMOMETER_COMMANDS,
  type GuidedStepAction,
  GUIDED_COOKING_THERMOMETER_COMMAND_VALUES as THERMOMETER_COMMANDS,
} from '@/state/guidedCooking/model';
import { findStepAction } from '@/state/guidedCooking/steps';

type Actions = readonly GuidedStepAction[];

/** State of the optional timer: true after its end, false while it runs or is paused, undefined before its start. */
type TimerState = boolean | undefined;

const REST = GUIDED_COOKING_THERMOMETER_COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME;
const { STEAM, SLOW, FERMENT } = GUIDED_COOKING_COMMANDS;
const { SMART, SMART_WAIT } = GUIDED_COOKING_COMMAND_TYPE;
const startTypes: readonly string[] = [SMART, SMART_WAIT];
const unattended: readonly string[] = [STEAM, SLOW, FERMENT];

export const isApplianceStart = ({ command }: GuidedStepAction) =>
  startTypes.includes(getCommandObjTypes(command));
export const isTimed = ({ properties }: GuidedStepAction) => properties?.timer_nr !== undefined;
/** Whether an action starts a timer. The food's resting time counts too, although it is a command for the hub. */
export const isTimer = (action: GuidedStepAction) => action.command === REST || isTimed(action);

interface Step {
  own: Actions;
  /** Probe commands of the section's earlier steps that haven't been run. */
  missed: Actions;
  /** Whether the probe's cook is running. */
  isInSession: boolean;
  isTimerFinished: TimerState;
}

/** Returns the actions that a press on a step runs, in their order. */
export function listActions({ own, missed, isInSession, isTimerFinished }: Step): Actions {
  const actions = missed.length > 0 ? missed : own;
  // Leave out the command that starts the resting time if the food has already rested.
  if (isTimerFinished) return actions.filter(({ command }) => command !== REST);
  const rest = findStepAction(own, REST);
  return rest && !isInSession && !actions.includes(rest) ? [...actions, rest] : actions;
}

interface Press {
  actions: Actions;
  /** The timer's state before the first action ran. */
  isTimerFinished: TimerState;
  /** Whether the press only runs actions that were missed. */
  isCatchingUp?: boolean;
}

/**
 * Whether a step is done after a press has run its actions:
 * - The start of a cooker completes its step elsewhere.
 * - One press starts an optional timer, and the next one completes the step.
 * - Later actions override earlier ones, but once an action keeps the step open, timers after it don't complete the
 *   step.
 */
export function completesStep({ actions, isTimerFinished, isCatchingUp = false }: Press): boolean {
  let isDone = !actions.some(isApplianceStart);
  let staysOpen = false;
  for (const action of actions) {
    const { command } = action;
    if (isTimed(action) && !staysOpen) isDone = true;
    if (unattended.includes(command)) isDone = false;
    if (THERMOMETER_COMMANDS.includes(command)) isDone = true;
    const startsTimer = isTimer(action) && isTimerFinished === undefined;
    if (startsTimer || isCatchingUp) {
      isDone = false;
      staysOpen = true;
    }
  }
  return isDone;
}
