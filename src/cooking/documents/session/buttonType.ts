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

export interface ButtonConditions {
  /** Whether the page on screen shows the step that the recipe is at. */
  isOnScreen: boolean;
  isLastStep: boolean;
  /** What has to cook the step: an appliance, or a hub with its probe. Undefined for manual steps. */
  cook?: 'appliance' | 'probe';
  isLinked: boolean;
  /** Whether the appliance has received the step and waits for its Start button. */
  isWaiting: boolean;
  /** Whether the oven is hot and waits for the food. */
  isFoodAwaited: boolean;
  /** Whether the step hasn't been cooked yet and the appliance can accept a cook. */
  canAcceptCook: boolean;
  hasProbe: boolean;
  isProbeCooking: boolean;
  /**
   * Whether the hub has alerted the user to take the food off the heat. It then waits for a confirmation before it
   * starts the resting time.
   */
  isRestDue: boolean;
  /** Whether the step has a timer that wasn't started yet and doesn't have to wait for a cook. */
  hasIdleTimer: boolean;
}

function canStart({ cook, isLinked, canAcceptCook, hasProbe, isProbeCooking }: ButtonConditions): boolean {
  if (!isLinked) return false;
  return (cook === 'appliance' && canAcceptCook) || (cook === 'probe' && hasProbe && !isProbeCooking);
}

/** Returns what the recipe's main button does. */
export function getButtonType(conditions: ButtonConditions): ButtonType {
  if (!conditions.isOnScreen) return 'back_to_current';
  if (conditions.cook && !conditions.isLinked) return 'link_device';
  if (conditions.isWaiting) return 'waiting';
  if (conditions.isFoodAwaited) return 'insert_food';
  if (canStart(conditions)) return 'start_cooking';
  if (conditions.isRestDue) return 'off_heat';
  if (conditions.hasIdleTimer) return 'start_timer';
  return conditions.isLastStep ? 'done' : 'next';
}
