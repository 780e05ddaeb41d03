import { getCommandObjTypes } from '@/state/guidedCooking/lookups';
import {
  GUIDED_COOKING_COMMAND_TYPE,
  GUIDED_COOKING_COMMANDS,
  GUIDED_COOKING_THERMOMETER_COMMANDS,
  type GuidedStepAction,
  GUIDED_COOKING_THERMOMETER_COMMAND_VALUES as THERMOMETER_COMMANDS,
} from '@/state/guidedCooking/model';
import { findAction } from '@/state/guidedCooking/steps';

type Actions = readonly GuidedStepAction[];

/** Of the optional timer: it has run out, or it runs or is paused; absent before it was started. */
type TimerState = boolean | undefined;

const REST = GUIDED_COOKING_THERMOMETER_COMMANDS.SET_SESSION_NOTIFICATION_RESTING_TIME;
const { STEAM, SLOW, FERMENT } = GUIDED_COOKING_COMMANDS;
const { SMART, SMART_WAIT } = GUIDED_COOKING_COMMAND_TYPE;
const startTypes: readonly string[] = [SMART, SMART_WAIT];
const unattended: readonly string[] = [STEAM, SLOW, FERMENT];

export const isApplianceStart = ({ command }: GuidedStepAction) =>
  startTypes.includes(getCommandObjTypes(command));
export const isTimed = ({ properties }: GuidedStepAction) => properties?.timer_nr !== undefined;
/** The food's rest is one for the hub, too. */
export const isTimer = (action: GuidedStepAction) => action.command === REST || isTimed(action);

interface Step {
  own: Actions;
  /** What earlier steps of the section asked of the probe and still isn't done. */
  missed: Actions;
  /** The probe's cook goes on. */
  isInSession: boolean;
  isTimerFinished: TimerState;
}

/** What a press on a step does, in this order. */
export function listActions({ own, missed, isInSession, isTimerFinished }: Step): Actions {
  const actions = missed.length > 0 ? missed : own;
  // Food that has rested isn't put to rest again.
  if (isTimerFinished) return actions.filter(({ command }) => command !== REST);
  const rest = findAction(own, REST);
  return rest && !isInSession && !actions.includes(rest) ? [...actions, rest] : actions;
}

interface Press {
  actions: Actions;
  /** As it was before the first action ran. */
  isTimerFinished: TimerState;
  /** Only what was missed is made up for. */
  isCatchingUp?: boolean;
}

/**
 * Whether a step is done with its actions. The start of a cooker marks its step itself, and an optional timer is
 * started by one press and left by the next. Of several actions the later ones decide, but what holds a step open does so
 * against all timers after it.
 */
export function completesStep({ actions, isTimerFinished, isCatchingUp = false }: Press): boolean {
  let isDone = !actions.some(isApplianceStart);
  let isHeld = false;
  for (const action of actions) {
    const { command } = action;
    if (isTimed(action) && !isHeld) isDone = true;
    if (unattended.includes(command)) isDone = false;
    if (THERMOMETER_COMMANDS.includes(command)) isDone = true;
    const startsTimer = isTimer(action) && isTimerFinished === undefined;
    if (startsTimer || isCatchingUp) {
      isDone = false;
      isHeld = true;
    }
  }
  return isDone;
}
