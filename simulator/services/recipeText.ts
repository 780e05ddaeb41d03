import { type RecipeDocument, recipes, tags } from '../content/recipes.ts';

/** Words that are ignored in a search. */
const fillers = new Set(['a', 'an', 'and', 'for', 'from', 'in', 'of', 'on', 'or', 'the', 'to', 'with']);

const listWords = (text: string) => text.toLowerCase().match(/[\p{L}\d]+/gu) ?? [];

/** Texts by which a recipe can be found, the most important first. */
const textsOf = (recipe: RecipeDocument) => [
  recipe.name,
  [...recipe.tags.map(({ tag }) => tag.name), ...recipe.ingredients.map(({ ingredient }) => ingredient.name)],
  [
    recipe.description,
    recipe.difficulty_level,
    recipe.appliance?.name,
    ...recipe.devices.map(({ name }) => name),
  ],
];

/**
 * Rates how well a search text matches a recipe. Undefined if one of its words isn't found. Words may be incomplete.
 */
export function rateMatch(recipe: RecipeDocument, text = ''): number | undefined {
  const fields = textsOf(recipe).map((field) => listWords([field].flat().join(' ')));
  let score = 0;
  for (const word of listWords(text)) {
    if (fillers.has(word)) continue;
    const place = fields.findIndex((words) => words.some((known) => known.startsWith(word)));
    if (place < 0) return undefined;
    score += fields.length - place;
  }
  return score;
}

const MAX_SUGGESTIONS = 8;

const foods =
  'Beef Bread Chicken Chickpeas Chocolate Lemon Mushrooms Pizza Pork Potatoes Rice Salmon Steak'.split(' ');

/** Suggestions for a search: foods, tags and names of recipes. */
const terms = [
  ...foods.map((text) => ({ _id: `food-${text.toLowerCase()}`, text })),
  ...tags.map(({ tag_id, name }) => ({ _id: tag_id, text: name })),
  ...recipes.map(({ recipe_id, name }) => ({ _id: recipe_id, text: name })),
];

/**
 * Returns the suggestions in which a word starts with the text. Those that start with it come first, and shorter ones
 * before longer ones.
 */
export function suggestTerms(text: string) {
  const typed = listWords(text).join(' ');
  if (!typed) return [];
  const placeOf = (term: string) => ` ${listWords(term).join(' ')}`.indexOf(` ${typed}`);
  return terms
    .map((term) => ({ term, place: placeOf(term.text) }))
    .filter(({ place }) => place >= 0)
    .sort(
      (one, other) =>
        Number(one.place > 0) - Number(other.place > 0) || one.term.text.length - other.term.text.length,
    )
    .slice(0, MAX_SUGGESTIONS)
    .map(({ term }) => term);
}
