/** A step before the cook, as presets describe it. */
export interface PreparationStep {
  description: string;
  /** The picture's address, or a pattern of one. */
  image?: string;
  data?: {
    /** Of the ingredient that is weighed, in grams. */
    weight?: number;
    is_indirect_heat?: boolean;
  };
}

/** By the step's index. A missing one isn't ticked. */
export type CheckedSteps = Readonly<Record<string, boolean>>;

/** The step whose turn it is; -1 when all are ticked. */
export const getCurrentIndex = (steps: readonly PreparationStep[], checkedSteps: CheckedSteps): number =>
  steps.findIndex((_, index) => !checkedSteps[index]);

export const toggleStep = (checkedSteps: CheckedSteps, index: number): Record<string, boolean> => ({
  ...checkedSteps,
  [index]: !checkedSteps[index],
});

/** Which explanation a step offers. */
export const getInfoModalType = (data: PreparationStep['data']): 'indirect_heat' | undefined =>
  data?.is_indirect_heat ? 'indirect_heat' : undefined;
