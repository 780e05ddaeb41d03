import { categoryIds } from '../services/appliances.ts';
import { type RecipeSketch, recipeBook } from './recipeBook.ts';

/** What a search can filter by, and the recipes' marks. */
export const tags = [
  ['convenience', 'One Pot'],
  ['convenience', 'Under 30 Minutes'],
  ['diet', 'Gluten Free'],
  ['diet', 'Vegetarian'],
  ['diet', 'Vegan'],
  ['dish', 'Roasts'],
  ['dish', 'Grilled'],
  ['dish', 'Stews'],
  ['dish', 'Soups'],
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

/** The one whose cover moves. */
const FEATURED = 'beef-stew';

/** The first step that names the ingredient by its last word. */
function findStep({ steps }: RecipeSketch, ingredient: string) {
  const word = ingredient.split(' ').at(-1) ?? '';
  return Math.max(1, steps.findIndex((step) => step.toLowerCase().includes(word)) + 1);
}

/** A whole recipe as the search service holds it. */
function writeOut(sketch: RecipeSketch, index: number) {
  const { id, name, appliance, minutes } = sketch;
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
    cover_photo: `${id}.jpg`,
    ...(id === FEATURED && { cover_video: 'placeholder.mp4' }),
    total_time: minutes * 60,
    active_time: sketch.activeMinutes * 60,
    difficulty_level: sketch.difficulty,
    difficulty_level_number: ['Easy', 'Medium', 'Advanced'].indexOf(sketch.difficulty),
    yield_number: sketch.portions,
    yield_type: 'servings',
    has_precooked_ingredients: 0,
    updated_at: new Date(Date.UTC(2025, 5, index + 1)).toISOString(),
    device_used: device.model_number,
    devices: [device],
    devices_used: [{ model: device }],
    appliance: cookingAppliances.find((other) => other.name === sketch.cookedIn),
    profiles: [
      {
        profile_recipe_id: `${id}-author`,
        profile: { user_id: 'torvel-kitchen', username: 'Torvel Kitchen', type: 'content_creator' },
      },
    ],
    tags: tags
      .filter((tag) => sketch.tagNames.includes(tag.name))
      .map((tag) => ({ tag_id: tag.tag_id, tag })),
    howtos: [],
    tools: sketch.tools.map((tool) => ({
      tool: { tool_id: tool.toLowerCase().replaceAll(' ', '-'), name: tool },
    })),
    ingredient_sections: [
      {
        ingredient_section_recipe_id: `${id}-all`,
        ingredient_section: { ingredient_section_id: 'all', name: 'Ingredients' },
      },
    ],
    ingredients: sketch.ingredients.map(([quantity, unit, ingredient, remark = ''], position) => {
      const parts = quantity.split(' ');
      return {
        ingredient_recipe_id: `${id}-ingredient-${position + 1}`,
        ingredient_section_recipe_id: `${id}-all`,
        step_id: `${id}-step-${findStep(sketch, ingredient)}`,
        amount: parts.find((part) => !part.includes('/')),
        fraction: parts.find((part) => part.includes('/')),
        unit: unit === 'piece' ? undefined : { name: unit, abbreviation: units[unit] },
        ingredient: { ingredient_id: ingredient.replaceAll(' ', '-'), name: ingredient, post: remark },
        optional_info: '',
        is_main: position === 0 ? 1 : 0,
      };
    }),
    sections: [
      {
        section_recipe_id: `${id}-cook`,
        section: { section_id: 'cook', name: 'Cook', model_number: device.model_number },
      },
    ],
    steps: sketch.steps.map((description, position) => ({
      step_id: `${id}-step-${position + 1}`,
      step_number: position + 1,
      recipe_id: id,
      section_id: 'cook',
      section_recipe_id: `${id}-cook`,
      description,
      has_timer: 0,
      smart: 0,
      actions: [],
      stop_actions: [],
    })),
  };
}

export type RecipeDocument = ReturnType<typeof writeOut>;

export const recipes = recipeBook.map(writeOut);

/** Recipes by the id of another: those that it uses, and those that use it. */
export const relatives = {
  linked: (id: string) => recipeBook.find((recipe) => recipe.id === id)?.uses ?? [],
  source: (id: string) => recipeBook.filter(({ uses }) => uses?.includes(id)).map((recipe) => recipe.id),
};

/** Ways into the search, each with its picture. */
export const filterPresets = [
  { title: 'Roasts', asset: 'ico_poultry.png', filters: { tags: 'Roasts' } },
  { title: 'Seafood', asset: 'ico_fish.png', filters: { tags: 'Seafood' } },
  { title: 'Vegetarian', asset: 'ico_vegetables.png', filters: { diets: 'Vegetarian' } },
  { title: 'Pizza & Breads', asset: 'ico_pizza.png', filters: { tags: 'Pizza & Breads' } },
  { title: 'Sweets', asset: 'ico_cookie.png', filters: { tags: 'Sweets' } },
];

/** The sections of the Recipes tab; `filters` choose their recipes. */
export const screenSections = [
  { title: 'New Recipes', component: 'carousel', type: 'new', filters: { sort_by: 'updated_at-desc' } },
  { title: 'Made Today', component: 'featured_video', type: 'featured', filters: { ids: FEATURED } },
  { title: 'What Are You Craving?', component: 'icon_list', type: 'categories', filters: {} },
  { title: 'Dinner Tonight', component: 'scrolling', type: 'dinner', filters: { meals: 'Dinner' } },
  {
    title: 'Ready Soon',
    component: 'scrolling',
    type: 'quick',
    filters: { conveniences: 'Under 30 Minutes' },
  },
  { title: 'Meatless Days', component: 'scrolling', type: 'vegetarian', filters: { diets: 'Vegetarian' } },
  { title: 'For the Holidays', component: 'carousel', type: 'holidays', filters: { occasions: 'Holidays' } },
];
