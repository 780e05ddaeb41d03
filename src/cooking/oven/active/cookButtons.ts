import { OPERATING_ERROR, OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import { StateReason } from '@/base/catalogue/ovenStates';
import { stops } from '@/devices/alerts/cookErrors/errorTypes';
import type { CookingSession } from '@/state/device/cookReports';
import type { ActiveCook } from './activeCook';

interface Facts {
  cook: ActiveCook;
  session: CookingSession | undefined;
  /** Whether the user takes part in the cook, or could. */
  isJoined: boolean;
  mayJoin: boolean;
  /** It isn't known yet. */
  isLoadingPeople: boolean;
}

export type RowButton = 'spinner' | 'join' | 'support' | 'close' | 'cookOn' | 'end' | 'here';

/** The buttons under the card of a running cook. */
export function getButtonRow({ cook, session, isJoined, mayJoin, isLoadingPeople }: Facts): RowButton[] {
  if (isLoadingPeople) return ['spinner'];
  if (mayJoin) return ['join'];
  if (session?.operating_error === OPERATING_ERROR.PROBE_OUTSIDE_FOOD && isJoined) return ['close', 'cookOn'];
  if (cook.hasError) {
    return stops[session?.operating_error ?? 0]?.next === 'contactSupport' ? ['support', 'close'] : ['close'];
  }
  // A person who only watches doesn't steer.
  if (!isJoined) return [];
  const isAsked = session?.operating_warning === OPERATING_WARNING.IDLE_WARNING && !cook.isLocalAckWarning;
  return isAsked ? ['end', 'here'] : ['end'];
}

const waitReasons: readonly unknown[] = [StateReason.WAITING_FOOD_INSERTION, StateReason.WAITING_NOTIF_ACK];

export type StepButton = 'minus' | 'plus' | 'cookOn' | 'wait' | 'next' | 'start';

/** The two buttons of the card that says what to do next. */
export function getStepButtons({
  cook,
  session,
  isJoined,
}: Pick<Facts, 'cook' | 'session' | 'isJoined'>): { left?: StepButton; right: StepButton } | undefined {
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
