import { thermometerTypes } from '@/base/catalogue/appliances';
import { randomUuid } from '@/base/randomIds';
import { GUIDED_COOKING_THERMOMETER_COMMANDS } from '@/state/guidedCooking/model';
import { findStepAction } from '@/state/guidedCooking/steps';
import type { Recipe, RecipeSection, RecipeStep } from '@/state/recipe/types';

/** Returns a step with the text of the hub's alert. Undefined if the given step has no alert. */
function createAlertStep(step: RecipeStep, now: number): RecipeStep | undefined {
  const alert = findStepAction(
    step.actions,
    GUIDED_COOKING_THERMOMETER_COMMANDS.SET_COOKING_STATE_NOTIFICATION,
  );
  const { step_number, recipe_id, section_id } = step;
  if (!alert?.properties || !step_number || !recipe_id || !section_id) return undefined;
  const { description, image, video } = alert.properties as Record<string, string | undefined>;
  const time = new Date(now).toISOString();
  return {
    step_id: randomUuid(),
    recipe_id,
    section_id,
    description,
    photo: image,
    video,
    actions: [],
    steps_conditions: [],
    ingredients: [],
    button_text: 'NEXT',
    has_timer: 0,
    smart: 0,
    created_at: time,
    updated_at: time,
  };
}

/**
 * Adds a step for each alert in a thermometer's recipe, so that the user can read there what to do. The sections get
 * the new indexes of their steps. Returns other recipes unchanged.
 */
export function processRecipeData(recipe: Recipe, now: number): Recipe {
  const { device_used = '', steps: before, sections } = recipe;
  if (!thermometerTypes.includes(device_used) || !before?.length || !sections?.length) return recipe;

  const steps: RecipeStep[] = [];
  /** For each old step, its new index and the index of the alert step that was added after it. */
  const moved = before.map((step) => {
    const added = createAlertStep(step, now);
    const first = steps.length;
    const shift = first - before.indexOf(step);
    const number = step.step_number && step.step_number + shift;
    steps.push({ ...step, step_number: number });
    if (added) steps.push({ ...added, step_number: (number ?? 0) + 1 });
    return { first, added: added && first + 1, owner: added?.section_id };
  });

  const moveSection = (section: RecipeSection): RecipeSection => {
    if (!section.steps || !section.steps_ids) return section;
    const positions = section.steps.flatMap((index) => {
      const { first = index, added, owner } = moved[index] ?? {};
      return added !== undefined && owner === section.section_id ? [first, added] : [first];
    });
    return { ...section, steps: positions, steps_ids: positions.map((index) => steps[index]?.step_id ?? '') };
  };
  return { ...recipe, steps, sections: sections.map(moveSection) };
}
