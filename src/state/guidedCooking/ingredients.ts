import type { RecipeIngredient, RecipeStep } from '@/state/recipe/types';

export interface IngredientStep extends RecipeStep {
  /** Where the step stands in the recipe, from 1. */
  position: number;
  data: RecipeIngredient[];
}

interface Lists {
  steps: readonly RecipeStep[];
  ingredients: readonly RecipeIngredient[];
}

/** The ingredients by the step that uses them. Steps without any are left out. */
export function createIngredientStepList({ steps, ingredients }: Lists): IngredientStep[] {
  return steps.flatMap((step, index) => {
    const ids = step.ingredients ?? [];
    if (ids.length === 0) return [];
    const data = ingredients.filter(({ ingredient_recipe_id: id }) => id && ids.includes(id));
    return { ...step, position: index + 1, data };
  });
}
