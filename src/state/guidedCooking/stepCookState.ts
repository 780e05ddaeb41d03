import { CookOutcome } from '@/state/process/cookOutcome';

/** State of the cook that a recipe's step needs. */
export const StepCookState = {
  /** The cook hasn't been started. */
  None: 'none',
  /**
   * The appliance has accepted the cook, but waits for the right temperature, for the food, or for the user to press
   * its Start button.
   */
  Waiting: 'waiting',
  Cooking: 'cooking',
  /** Also used for running cooks without a fixed end, such as searing. The user decides when they are over. */
  Done: 'done',
  /** The food isn't done, and no appliance is cooking it. */
  EndedEarly: 'endedEarly',
} as const;
export type StepCookState = (typeof StepCookState)[keyof typeof StepCookState];

interface StepCookRules {
  /** Whether the recipe's button starts the cook or goes to the next step. */
  buttonAction: 'start' | 'next';
  /** Whether the user has to confirm before the cook is ended. */
  needsConfirmation: boolean;
}

/**
 * How the recipe's page behaves in each state. The page's button, the "Next" button and jumps to other steps depend
 * only on this table.
 */
export const stepCookRules: Readonly<Record<StepCookState, StepCookRules>> = {
  [StepCookState.None]: { buttonAction: 'start', needsConfirmation: false },
  [StepCookState.Waiting]: { buttonAction: 'next', needsConfirmation: false },
  [StepCookState.Cooking]: { buttonAction: 'next', needsConfirmation: true },
  [StepCookState.Done]: { buttonAction: 'next', needsConfirmation: false },
  [StepCookState.EndedEarly]: { buttonAction: 'start', needsConfirmation: false },
};

/** For each outcome of a cook that the appliance no longer has, the state of the recipe's step. */
export const stepStateByOutcome: Readonly<Record<CookOutcome, StepCookState>> = {
  [CookOutcome.NotBegun]: StepCookState.None,
  [CookOutcome.Done]: StepCookState.Done,
  [CookOutcome.StoppedByAppliance]: StepCookState.EndedEarly,
  [CookOutcome.EndedHere]: StepCookState.EndedEarly,
  [CookOutcome.Ended]: StepCookState.EndedEarly,
  [CookOutcome.Replaced]: StepCookState.EndedEarly,
  [CookOutcome.AccessOver]: StepCookState.EndedEarly,
  [CookOutcome.Lost]: StepCookState.EndedEarly,
  [CookOutcome.Unknown]: StepCookState.EndedEarly,
};
