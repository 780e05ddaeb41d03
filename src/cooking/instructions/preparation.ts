/** A step that a preset asks for before the cook. */
export interface PreparationStep {
  description: string;
  /** Address of the picture. An animation's address contains placeholders for the theme and the probe's length. */
  image?: string;
  data?: {
    /** Weight of the ingredient, in grams. */
    weight?: number;
    is_indirect_heat?: boolean;
  };
}

/** Whether each step is ticked, by its index. A missing step isn't ticked. */
export type CheckedSteps = Readonly<Record<string, boolean>>;

/** Returns the index of the first step without a tick. -1 if all are ticked. */
export const getCurrentStepIndex = (steps: readonly PreparationStep[], checkedSteps: CheckedSteps): number =>
  steps.findIndex((_, index) => !checkedSteps[index]);

export const toggleStep = (checkedSteps: CheckedSteps, index: number): Record<string, boolean> => ({
  ...checkedSteps,
  [index]: !checkedSteps[index],
});

/** Returns which explanation a step offers. Undefined if there is none. */
export const getInfoModalType = (data: PreparationStep['data']): 'indirect_heat' | undefined =>
  data?.is_indirect_heat ? 'indirect_heat' : undefined;
