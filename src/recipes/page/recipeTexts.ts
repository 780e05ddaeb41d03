import { fractionConverter } from '@/state/guidedCooking/ingredients';
import { GUIDED_COOKING_THERMOMETER_COMMANDS } from '@/state/guidedCooking/model';
import { findStepAction } from '@/state/guidedCooking/steps';
import type { Recipe, RecipeSection, RecipeStep } from '@/state/recipe/types';

/** Returns how much a recipe makes, for example "1½ cups". */
export const getYieldText = ({
  yield_number,
  yield_fraction,
  yield_type,
}: Partial<Pick<Recipe, 'yield_number' | 'yield_fraction' | 'yield_type'>>): string =>
  `${yield_number ?? ''}${fractionConverter(yield_fraction)} ${yield_type ?? ''}`.trim();

type StepsSection = Partial<RecipeSection> & { data: RecipeStep[] };

/** Returns the steps, grouped by section. Steps without a section come first, without a title. */
export function getStepsSectionData(
  sections: readonly RecipeSection[],
  steps: readonly RecipeStep[],
): StepsSection[] {
  const inParts = new Set(sections.flatMap((section) => section.steps_ids ?? []));
  const others = steps.filter(({ step_id }) => !step_id || !inParts.has(step_id));
  const parts = sections.map((section) => ({
    ...section,
    data: steps.filter(({ step_id }) => step_id && section.steps_ids?.includes(step_id)),
  }));
  return others.length > 0 ? [{ data: others }, ...parts] : parts;
}

/**
 * Returns whether the user can choose between several degrees of doneness. Only the first step that asks for it counts.
 */
export function hasDonenessChoice(steps: readonly RecipeStep[] = []): boolean {
  const { SET_DONENESS } = GUIDED_COOKING_THERMOMETER_COMMANDS;
  const question = steps.map(({ actions }) => findStepAction(actions, SET_DONENESS)).find(Boolean);
  return (question?.properties?.doneness_list?.length ?? 0) > 1;
}
