import { CookFate } from '@/state/process/fate';

/** What has become of the cook that a step of a recipe needs. */
export const StepCook = {
  /** Nobody has begun it. */
  None: 'none',
  /** Its appliance has it, and waits for the heat, for the food or for somebody to press its key. */
  Waiting: 'waiting',
  Cooking: 'cooking',
  /** So is what has no end of its own, as searing: the person who goes on says when. */
  Done: 'done',
  /** The food isn't done, and nothing cooks it. */
  EndedEarly: 'endedEarly',
} as const;
export type StepCook = (typeof StepCook)[keyof typeof StepCook];

interface StepUse {
  /** What the recipe's button is for. */
  offers: 'start' | 'next';
  /** A person who ends it is asked before. */
  asks: boolean;
}

/** What a recipe's page makes of it. The button, "Next" and a jump go by nothing else. */
export const stepUses: Readonly<Record<StepCook, StepUse>> = {
  [StepCook.None]: { offers: 'start', asks: false },
  [StepCook.Waiting]: { offers: 'next', asks: false },
  [StepCook.Cooking]: { offers: 'next', asks: true },
  [StepCook.Done]: { offers: 'next', asks: false },
  [StepCook.EndedEarly]: { offers: 'start', asks: false },
};

/** What a cook leaves for its step that the appliance hasn't any more. */
export const stepFates: Readonly<Record<CookFate, StepCook>> = {
  [CookFate.NotBegun]: StepCook.None,
  [CookFate.Done]: StepCook.Done,
  [CookFate.GivenUp]: StepCook.EndedEarly,
  [CookFate.EndedHere]: StepCook.EndedEarly,
  [CookFate.Ended]: StepCook.EndedEarly,
  [CookFate.Replaced]: StepCook.EndedEarly,
  [CookFate.AccessOver]: StepCook.EndedEarly,
  [CookFate.Lost]: StepCook.EndedEarly,
  [CookFate.Unknown]: StepCook.EndedEarly,
};
