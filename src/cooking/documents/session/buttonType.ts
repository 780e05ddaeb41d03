export type ButtonType =
  'back_to_current' | 'link_device' | 'waiting' | 'start_cooking' | 'start_timer' | 'done' | 'next';

export interface ButtonFacts {
  /** The page on screen is that of the step that is being done. */
  isOnScreen: boolean;
  isLastStep: boolean;
  /** What has to cook the step: an appliance, or a hub by its probe. Nothing when the step is none of theirs. */
  cook?: 'appliance' | 'probe';
  isLinked: boolean;
  /** The appliance has the step, and somebody has to press its key. */
  isWaiting: boolean;
  /** The appliance has nothing to do. */
  isFree: boolean;
  hasProbe: boolean;
  isProbeCooking: boolean;
  /** The step's timer hasn't run yet. */
  hasIdleTimer: boolean;
}

function canStart({ cook, isLinked, isFree, hasProbe, isProbeCooking }: ButtonFacts): boolean {
  if (!isLinked) return false;
  return (cook === 'appliance' && isFree) || (cook === 'probe' && hasProbe && !isProbeCooking);
}

/** What the player's button is for. */
export function getButtonType(facts: ButtonFacts): ButtonType {
  if (!facts.isOnScreen) return 'back_to_current';
  if (facts.cook && !facts.isLinked) return 'link_device';
  if (facts.isWaiting) return 'waiting';
  if (canStart(facts)) return 'start_cooking';
  if (facts.hasIdleTimer) return 'start_timer';
  return facts.isLastStep ? 'done' : 'next';
}
