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
  /** File name of the picture, without its extension. */
  picture: string;
  ingredients: Ingredient[];
  sections: { section: string; steps: Step[] }[];
  /** Further properties, copied to the document unchanged. */
  rest: Record<string, unknown>;
}

/** Returns a complete recipe document. Adds types, step numbers, and the short lists of ingredients and steps. */
export function createRecipeDocument({ name, picture, ingredients, sections, rest }: Sketch): object {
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

/** Returns an ingredient. The preparation follows a comma in its text: "2 Tbsp olive oil, for the pan". */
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
  const ingredientText = [amount, unit, item].filter(Boolean).join(' ');
  return {
    id: `ing_${id}`,
    item,
    amount,
    unit,
    original_format: preparation ? `${ingredientText}, ${preparation}` : ingredientText,
    optional: false,
    ...more,
  };
}

/** An instruction to start a timer that notifies the user at its end. */
export const createTimerInstruction = (seconds: number, title: string, body: string) => ({
  instruction_type: 'SET_TIMER',
  parameters: { timer: [seconds], notification: { title, body } },
});
