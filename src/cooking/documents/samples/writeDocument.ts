import { config } from '@/base/config';

interface Ingredient {
  id: string;
  item: string;
  amount: string;
  unit: string;
  original_format: string;
  [member: string]: unknown;
}

interface Step {
  name: string;
  text: string;
  ingredient_ids?: string[];
  [member: string]: unknown;
}

interface Sketch {
  name: string;
  /** Of the picture. */
  picture: string;
  ingredients: Ingredient[];
  sections: { section: string; steps: Step[] }[];
  /** Members that are as they stand in the document. */
  rest: Record<string, unknown>;
}

/** Writes a recipe out in full: with its type and numbers, and with the plain copies of its ingredients and steps. */
export function writeDocument({ name, picture, ingredients, sections, rest }: Sketch): object {
  let count = 0;
  const instructions = sections.map(({ section, steps }) => ({
    section,
    steps: steps.map((step) => {
      count += 1;
      return {
        '@type': 'HowToStep',
        step_number: count,
        url: `#step${count}`,
        ingredient_ids: [],
        tips: [],
        completed: false,
        ...step,
      };
    }),
  }));
  return {
    '@type': 'Recipe',
    name,
    image: [`${config.MEDIA_ENDPOINT}/${picture}.jpg`],
    author: { '@type': 'Organization', name: 'Torvel Kitchen' },
    ...rest,
    recipeIngredient: ingredients.map(({ original_format }) => original_format),
    recipeInstructions: instructions
      .flatMap(({ steps }) => steps)
      .map((step) => ({ '@type': 'HowToStep', name: step.name, text: step.text, url: step.url })),
    'torvel:ingredients': ingredients,
    'torvel:instructions': instructions,
  };
}

/** "2 Tbsp olive oil, for the pan": what stands behind the comma is how to prepare it. */
export function ingredient(
  id: number,
  amount: string,
  unit: string,
  item: string,
  more: {
    preparation?: string;
    notes?: string;
    optional?: boolean;
    category?: string;
    allergens?: string[];
  } = {},
): Ingredient {
  const { preparation } = more;
  const words = [amount, unit, item].filter(Boolean).join(' ');
  return {
    id: `ing_${id}`,
    item,
    amount,
    unit,
    original_format: preparation ? `${words}, ${preparation}` : words,
    optional: false,
    ...more,
  };
}

/** A timer whose end is told. */
export const setTimer = (seconds: number, title: string, body: string) => ({
  instruction_type: 'SET_TIMER',
  parameters: { timer: [seconds], notification: { title, body } },
});
