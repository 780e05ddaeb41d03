import { OPERATING_ERROR, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { StateReason } from '@/base/catalogue/ovenStates';
import { stopReasons } from '@/devices/alerts/cookErrors/errorTypes';
import type { OvenSession } from '@/state/device/cookReports';
import type { ActiveCook } from './activeCook';

interface ButtonRowData {
  cook: ActiveCook;
  session: OvenSession | undefined;
  /** `isJoined` says whether the user takes part in the cook, `mayJoin` whether the user can join it. */
  isJoined: boolean;
  mayJoin: boolean;
  /** Whether the list of the cook's users is still loading. */
  isLoadingPeople: boolean;
}

export type RowButton = 'spinner' | 'join' | 'support' | 'close' | 'cookOn' | 'end' | 'here';

/** Returns the buttons below the card of a running cook. */
export function getButtonRow({
  cook,
  session,
  isJoined,
  mayJoin,
  isLoadingPeople,
}: ButtonRowData): RowButton[] {
  if (isLoadingPeople) return ['spinner'];
  if (mayJoin) return ['join'];
  if (session?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD && isJoined) return ['close', 'cookOn'];
  if (cook.hasError) {
    return stopReasons[session?.operating_error ?? 0]?.next === 'contactSupport'
      ? ['support', 'close']
      : ['close'];
  }
  // Return no buttons for users who only watch the cook.
  if (!isJoined) return [];
  const isIdleWarningShown =
    session?.operating_warning === OPERATING_WARNING.IDLE_WARNING && !cook.isLocalAckWarning;
  return isIdleWarningShown ? ['end', 'here'] : ['end'];
}

const waitReasons: readonly unknown[] = [StateReason.WAITING_FOOD_INSERTION, StateReason.WAITING_NOTIF_ACK];

export type StepButton = 'minus' | 'plus' | 'cookOn' | 'wait' | 'next' | 'start';

/** Returns the buttons of the card for the current or next step. Undefined if the card has none. */
export function getStepButtons({
  cook,
  session,
  isJoined,
}: Pick<ButtonRowData, 'cook' | 'session' | 'isJoined'>):
  | { left?: StepButton; right: StepButton }
  | undefined {
  if (!isJoined) return undefined;
  const isShort = cook.isAdjustInSeconds && !cook.isActiveStep && !cook.isPreheating;
  if (cook.isToast || isShort) return { left: 'minus', right: 'plus' };
  if (!cook.isActiveStep) return undefined;
  const canWait = waitReasons.includes(session?.state_reason);
  return {
    left: cook.isRemoveFood ? 'cookOn' : canWait ? 'wait' : undefined,
    right: cook.isWaitingSecondCook ? 'start' : 'next',
  };
}
