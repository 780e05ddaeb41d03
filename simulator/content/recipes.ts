import { categoryIds } from '../services/appliances.ts';
import { recipeBook } from './cookbook/book.ts';
import {
  type IngredientLine,
  type PartSketch,
  type RecipeSketch,
  type StepSketch,
  stepsOf,
} from './cookbook/sketch.ts';
import { drawings } from './pictures/drawings.ts';

/** Tags of the recipes, by which a search can filter. */
export const tags = [
  ['convenience', 'One Pot'],
  ['convenience', 'Under 30 Minutes'],
  ['diet', 'Gluten Free'],
  ['diet', 'Vegetarian'],
  ['diet', 'Vegan'],
  ['dish', 'Roasts'],
  ['dish', 'Grilled'],
  ['dish', 'Stews'],
  ['dish', 'Curries'],
  ['dish', 'Rice & Grains'],
  ['dish', 'Pizza & Breads'],
  ['dish', 'Seafood'],
  ['dish', 'Sides'],
  ['dish', 'Sweets'],
  ['course', 'Breakfast'],
  ['course', 'Lunch'],
  ['course', 'Dinner'],
  ['course', 'Dessert'],
  ['cuisine', 'American'],
  ['cuisine', 'French'],
  ['cuisine', 'Indian'],
  ['cuisine', 'Italian'],
  ['cuisine', 'Nordic'],
  ['occasion', 'Holidays'],
].map(([type = '', name = '']) => ({
  tag_id: name.toLowerCase().replaceAll(' ', '-'),
  type,
  name,
  show_filter: 1,
}));

export const cookingAppliances = ['Grill', 'Oven', 'Smoker'].map((name) => ({
  appliance_id: name.toLowerCase(),
  name,
}));

const units: Record<string, string> = {
  kilogram: 'kg',
  gram: 'g',
  cup: 'c',
  tablespoon: 'tbsp',
  teaspoon: 'tsp',
};
const modelNumbers = { cooker: 'TP21-6-WIFI', thermometer: 'TV12-4D-HUB', oven: 'TV11' };
const applianceNames = { cooker: 'Torvel Cooker', thermometer: 'Torvel Quill', oven: 'Torvel MiniOven' };

/** The recipe with an animated cover. */
const FEATURED = 'beef-stew';

const recipesWithoutVideo = ['chicken-stock', 'milk-rolls', 'pork-goulash', 'maple-salmon'];

/** Number of the first step that contains the last word of the ingredient's name. */
function findStep(sketch: RecipeSketch, ingredient: string) {
  const word = new RegExp(`\\b${ingredient.split(' ').at(-1)}\\b`, 'i');
  return stepsOf(sketch).findIndex(({ text }) => word.test(text)) + 1;
}

/** Weight of an ingredient in grams. 0 if its amount isn't a weight. */
const weightOf = ([quantity, unit]: IngredientLine) =>
  ({ gram: Number(quantity), kilogram: Number(quantity) * 1000 })[unit] ?? 0;

const writeIngredient = (sketch: RecipeSketch, line: IngredientLine, position: number) => {
  const [quantity, unit, ingredient, remark = ''] = line;
  const parts = quantity.split(' ');
  return {
    ingredient_recipe_id: `${sketch.id}-ingredient-${position + 1}`,
    ingredient_section_recipe_id: `${sketch.id}-all`,
    step_id: `${sketch.id}-step-${findStep(sketch, ingredient)}`,
    amount: parts.find((part) => !part.includes('/')),
    fraction: parts.find((part) => part.includes('/')),
    unit: unit === 'piece' ? undefined : { name: unit, abbreviation: units[unit] },
    ingredient: { ingredient_id: ingredient.replaceAll(' ', '-'), name: ingredient, post: remark },
    optional_info: '',
    weight: weightOf(line),
    is_main: position === 0,
  };
};

/** Returns the id of a recipe's part. Parts are numbered in the order of their steps. */
const partIdOf = ({ id }: RecipeSketch, part: number) => `${id}-part-${part + 1}`;

const writePart = (
  sketch: RecipeSketch,
  { name, isManual, commands = [], waitsFor }: PartSketch,
  part: number,
) => ({
  section_recipe_id: partIdOf(sketch, part),
  section: { section_id: name.toLowerCase().replaceAll(' ', '-'), name },
  model_number: isManual ? undefined : modelNumbers[sketch.appliance],
  sections_recipes_actions: commands.map((value) => ({ value })),
  sections_recipes_conditions: waitsFor ? [{ value: waitsFor }] : [],
});

/** Condition for continuing when the step's timer has run out. */
const untilTimer = (timer: StepSketch['timer']) => ({
  value: {
    code: 'auto_continue',
    is_optional: true,
    properties: { condition: 'timer_completed', timer_id: timer?.properties.timer_id },
  },
});

function writeSteps(sketch: RecipeSketch) {
  const parts = sketch.parts.flatMap(({ steps }, part) => steps.map(() => partIdOf(sketch, part)));
  return stepsOf(sketch).map(({ text, commands = [], timer, endsItself, video }, position) => {
    const id = `${sketch.id}-step-${position + 1}`;
    return {
      step_id: id,
      step_number: position + 1,
      recipe_id: sketch.id,
      section_recipe_id: parts[position],
      description: text,
      photo: `media/${drawings[id] ? id : sketch.id}.jpg`,
      video: video && `media/${video}.mp4`,
      has_timer: Boolean(timer) || commands.some(({ command }) => command === 'execute_timer'),
      // Whether the step sends a cook to the cooker. Steps for a probe don't: the hub gets its commands during the
      // recipe.
      smart: commands.some(({ command }) => command.startsWith('mc_')),
      actions: commands,
      steps_actions: timer ? [{ value: timer }] : [],
      steps_conditions: endsItself ? [untilTimer(timer)] : [],
      stop_actions: '[]',
    };
  });
}

/**
 * Creates the recipe's document in the format of the search service. Paths that start with "media/" become addresses
 * later.
 */
function createRecipeDocument(sketch: RecipeSketch, index: number) {
  const { id, name, appliance, minutes } = sketch;
  const [calories, protein_g, carbohydrates_g, fat_g] = sketch.nutrition;
  const device = {
    name: applianceNames[appliance],
    model_number: modelNumbers[appliance],
    category_id: categoryIds[appliance],
  };
  return {
    recipe_id: id,
    recipe_number: index + 1,
    status: 'published',
    name,
    description: sketch.description,
    cover_photo: `media/${id}.jpg`,
    ...(id === FEATURED && { cover_video: 'media/placeholder.mp4' }),
    ...(!recipesWithoutVideo.includes(id) && { cover_trailer: `media/films/${id}.mp4` }),
    total_time: minutes * 60,
    active_time: sketch.activeMinutes * 60,
    difficulty_level: sketch.difficulty,
    difficulty_level_number: ['Easy', 'Medium', 'Advanced'].indexOf(sketch.difficulty),
    yield_number: sketch.portions,
    yield_type: sketch.portions && 'servings',
    nutrition: { calories, protein_g, carbohydrates_g, fat_g },
    has_precooked_ingredients: Boolean(sketch.uses),
    updated_at: new Date(Date.UTC(2025, 5, index + 1)).toISOString(),
    device_used: device.model_number,
    devices: [device],
    devices_used: sketch.isOld ? [] : [{ model: device }],
    appliance: cookingAppliances.find((other) => other.name === sketch.cookedIn),
    tags: tags
      .filter((tag) => sketch.tagNames.includes(tag.name))
      .map((tag) => ({ tag_id: tag.tag_id, tag })),
    howtos: [],
    tools: sketch.tools.map((name) => {
      const tool_id = name.toLowerCase().replaceAll(' ', '-');
      return { tool: { tool_id, name, photo: `media/tool-${tool_id}.png` } };
    }),
    ingredient_sections: [
      {
        ingredient_section_recipe_id: `${id}-all`,
        ingredient_section: { ingredient_section_id: 'all', name: 'Ingredients' },
      },
    ],
    ingredients: sketch.ingredients.map((line, position) => writeIngredient(sketch, line, position)),
    sections: sketch.parts.map((part, position) => writePart(sketch, part, position)),
    steps: writeSteps(sketch),
  };
}

export type RecipeDocument = ReturnType<typeof createRecipeDocument>;

export const recipes = recipeBook.map(createRecipeDocument);

/** Copies of a recipe get a number in their name and id. They are for lists that are longer than the cookbook. */
const copyRecipe = (recipe: RecipeDocument, number: number): RecipeDocument =>
  number > 1
    ? { ...recipe, recipe_id: `${recipe.recipe_id}-${number}`, name: `${recipe.name} ${number}` }
    : recipe;

export const repeatRecipes = (count: number): RecipeDocument[] =>
  Array.from({ length: Math.ceil(count / recipes.length) }, (_, round) =>
    recipes.map((recipe) => copyRecipe(recipe, round + 1)),
  )
    .flat()
    .slice(0, count);

export function findDocument(id: string): RecipeDocument | undefined {
  const [, original, number] = id.match(/^(.+)-(\d+)$/) ?? [undefined, id, 1];
  const recipe = recipes.find(({ recipe_id }) => recipe_id === original);
  return recipe && copyRecipe(recipe, Number(number));
}

/**
 * Related recipes by id. `linked` are recipes for its ingredients, `source` are recipes that use it as an ingredient.
 */
export const relatedRecipes = {
  linked: (id: string) => recipeBook.find((recipe) => recipe.id === id)?.uses ?? [],
  source: (id: string) => recipeBook.filter(({ uses }) => uses?.includes(id)).map((recipe) => recipe.id),
};

/** Shortcuts to a filtered search, each with a picture. */
export const filterPresets = [
  { title: 'Roasts', asset: 'ico_poultry.png', filters: { tags: 'Roasts' } },
  { title: 'Seafood', asset: 'ico_fish.png', filters: { tags: 'Seafood' } },
  { title: 'Vegetarian', asset: 'ico_vegetables.png', filters: { diets: 'Vegetarian' } },
  { title: 'Pizza & Breads', asset: 'ico_pizza.png', filters: { tags: 'Pizza & Breads' } },
  { title: 'Sweets', asset: 'ico_cookie.png', filters: { tags: 'Sweets' } },
];
