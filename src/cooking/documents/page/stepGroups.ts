import type { RecipeIngredient } from '@/state/guidedCookingV2/document';

interface MappedIngredient extends RecipeIngredient {
  mapped_to_steps: readonly number[];
}

/** Groups ingredients by the steps that use them, in the order of the steps. */
export function groupBySteps(ingredients: readonly MappedIngredient[]) {
  const groups = new Map<number, Map<string, RecipeIngredient>>();
  for (const ingredient of ingredients) {
    for (const stepNumber of ingredient.mapped_to_steps) {
      const group = groups.get(stepNumber) ?? new Map();
      groups.set(stepNumber, group);
      if (!group.has(ingredient.id)) group.set(ingredient.id, ingredient);
    }
  }
  return [...groups]
    .sort(([one], [other]) => one - other)
    .map(([stepNumber, group]) => ({ stepNumber, ingredients: [...group.values()] }));
}

/** Returns a text such as "3 Tbsp butter". The amount may be missing. */
export const describeIngredient = ({ amount, unit, item }: RecipeIngredient): string =>
  [amount, unit, item].filter(Boolean).join(' ');
