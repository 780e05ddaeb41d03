export type ButtonType =
  | 'back_to_current'
  | 'link_device'
  | 'waiting'
  | 'insert_food'
  | 'start_cooking'
  | 'off_heat'
  | 'start_timer'
  | 'done'
  | 'next';

export interface ButtonFacts {
  /** The page on screen is that of the step that is being done. */
  isOnScreen: boolean;
  isLastStep: boolean;
  /** What has to cook the step: an appliance, or a hub by its probe. Nothing when the step is none of theirs. */
  cook?: 'appliance' | 'probe';
  isLinked: boolean;
  /** The appliance has the step, and somebody has to press its key. */
  isWaiting: boolean;
  /** The oven is hot, and waits for the food. */
  isFoodAwaited: boolean;
  /** The step still needs its cook, and the appliance has nothing to do. */
  isFree: boolean;
  hasProbe: boolean;
  isProbeCooking: boolean;
  /** The hub has called the food off the heat, and counts its rest from then. */
  isRestDue: boolean;
  /** The step's timer hasn't run yet, and nothing cooks that has to be done before. */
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
  if (facts.isFoodAwaited) return 'insert_food';
  if (canStart(facts)) return 'start_cooking';
  if (facts.isRestDue) return 'off_heat';
  if (facts.hasIdleTimer) return 'start_timer';
  return facts.isLastStep ? 'done' : 'next';
}
