import { capitalize } from '@/base/text';
import type { RecipeIngredient, RecipeIngredientSection, RecipeStep } from '@/state/recipe/types';

interface IngredientStep extends RecipeStep {
  /** The step's number in the recipe, from 1. */
  position: number;
  data: RecipeIngredient[];
}

interface Lists {
  steps: readonly RecipeStep[];
  ingredients: readonly RecipeIngredient[];
}

const findLines = (ingredients: readonly RecipeIngredient[], ids: readonly string[] = []) =>
  ingredients.filter(({ ingredient_recipe_id: id }) => id && ids.includes(id));

export const createIngredientStepList = ({ steps, ingredients }: Lists): IngredientStep[] =>
  steps.flatMap((step, index) =>
    step.ingredients?.length
      ? { ...step, position: index + 1, data: findLines(ingredients, step.ingredients) }
      : [],
  );

type Sections = readonly RecipeIngredientSection[] | undefined;

/** Returns the ingredients that belong to none of the recipe's groups. They are listed before the groups. */
function findOthers(sections: Sections = [], ingredients: readonly RecipeIngredient[]): RecipeIngredient[] {
  const grouped = new Set<string | undefined>(sections.flatMap((section) => section.ingredients_ids ?? []));
  return ingredients.filter((line) => !grouped.has(line.ingredient_recipe_id || line.ingredient_id));
}

/** The ingredients by group. Ingredients without a group come first, in a group without a title. */
export function createIngredientSectionList(
  sections: Sections = [],
  ingredients: readonly RecipeIngredient[],
): (Partial<RecipeIngredientSection> & { data: RecipeIngredient[] })[] {
  const others = findOthers(sections, ingredients);
  const groups = sections.map((section) => ({
    ...section,
    data: findLines(ingredients, section.ingredients_ids),
  }));
  return others.length > 0 || groups.length === 0 ? [{ data: others }, ...groups] : groups;
}

/**
 * Returns the ingredients in the order of the recipe's groups. An ingredient that a group names but the recipe lacks is
 * replaced by an empty object.
 */
export const createIngredientInSectionOrder = (
  sections: Sections = [],
  ingredients: readonly RecipeIngredient[],
): readonly Partial<RecipeIngredient>[] => [
  ...findOthers(sections, ingredients),
  ...sections
    .flatMap((section) => section.ingredients_ids ?? [])
    .map((id) => ingredients.find((ingredient) => ingredient.ingredient_id === id) ?? {}),
];

/** An ingredient to weigh on the cooker's scale. */
export interface ScaleIngredient {
  name: string;
  /** In grams. */
  target: number;
  ingredientId: string;
}

/** The ingredients that have to be weighed for a step. */
export const createScaleIngredients = ({
  step,
  ingredients,
}: {
  step: RecipeStep;
  ingredients: readonly RecipeIngredient[];
}): ScaleIngredient[] =>
  findLines(ingredients, step.ingredients).flatMap((ingredient) => {
    const {
      amount,
      fraction,
      unit_abbreviation,
      unit,
      name,
      weight,
      ingredient_id: ingredientId = '',
    } = ingredient;
    const parts = [amount, fraction, unit_abbreviation || unit, name];
    return weight ? { name: parts.filter(Boolean).join(' '), target: weight, ingredientId } : [];
  });

const FRACTIONS: Readonly<Record<string, string>> = {
  '1/2': '½',
  '1/3': '⅓',
  '2/3': '⅔',
  '1/4': '¼',
  '3/4': '¾',
  '1/5': '⅕',
  '2/5': '⅖',
  '3/5': '⅗',
  '4/5': '⅘',
  '1/6': '⅙',
  '5/6': '⅚',
  '1/7': '⅐',
  '1/8': '⅛',
  '3/8': '⅜',
  '5/8': '⅝',
  '7/8': '⅞',
  '1/9': '⅑',
  '1/10': '⅒',
};

/** Formats a fraction that follows a whole number: "½" for "1/2", or " 2/9" if there is no such character. */
export const fractionConverter = (fraction?: string | null): string =>
  fraction ? (FRACTIONS[fraction] ?? ` ${fraction}`) : '';

interface BasketLine {
  recipe_id?: string;
  basket_recipe_ingredient_id?: string;
  amount?: string;
  selected?: unknown;
  ingredient?: { ingredient_id?: string; name?: string };
}

export interface ShoppingIngredient {
  basketRecipeIngredientId: string;
  ingredientId: string;
  amount: string;
  name: string;
  selected: boolean;
}

/** The basket's lines by recipe id. */
export function getIngredientsMap(lines: readonly BasketLine[]): Record<string, ShoppingIngredient[]> {
  const byRecipe: Record<string, ShoppingIngredient[]> = {};
  for (const line of lines) {
    const { recipe_id = '', basket_recipe_ingredient_id = '', amount = '', selected, ingredient } = line;
    byRecipe[recipe_id] ??= [];
    byRecipe[recipe_id].push({
      basketRecipeIngredientId: basket_recipe_ingredient_id,
      ingredientId: ingredient?.ingredient_id ?? '',
      amount,
      name: capitalize(ingredient?.name ?? ''),
      selected: !!selected,
    });
  }
  return byRecipe;
}

const writeList = (recipeName: string, lines: readonly { amount: string; name?: string }[]): string =>
  [
    `- ${recipeName} -\n \n`,
    ...lines.map(({ amount, name = '' }) => `•  ${amount}${amount && '  -  '}${capitalize(name)}\n`),
  ].join('');

/** The text for sharing the basket's lines of a recipe. */
export function createShareIngredientsList({
  recipeName,
  ingredients,
}: {
  recipeName?: string;
  ingredients?: readonly BasketLine[];
}): string {
  if (!recipeName || !ingredients) return '';
  return writeList(
    recipeName,
    ingredients.map(({ amount, ingredient }) => ({ amount: amount ?? '', name: ingredient?.name })),
  );
}

export function createShareIngredientsContent(recipeName: string, ingredients: readonly RecipeIngredient[]) {
  const title = `${recipeName} Ingredients List`;
  const lines = ingredients.map(({ amount, fraction, unit_abbreviation, unit, name }) => {
    const quantity = `${amount ?? ''}${fractionConverter(fraction)}`.trim();
    return { amount: [quantity, unit_abbreviation || unit].filter(Boolean).join(' '), name };
  });
  return {
    content: { title, message: writeList(recipeName, lines) },
    options: {
      subject: title,
      dialogTitle: 'share ingredients',
      excludeActivityTypes: ['com.apple.UIKit.activity.PostToTwitter'],
    },
  };
}
