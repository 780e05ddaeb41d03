import { categoryIds } from '../services/appliances.ts';

/** What a search can filter by, and the recipes' marks. */
export const tags = [
  ['convenience', 'One Pot'],
  ['convenience', 'Under 30 Minutes'],
  ['diet', 'Gluten Free'],
  ['diet', 'Vegetarian'],
  ['dish', 'Roast'],
  ['dish', 'Stew'],
  ['dish', 'Pizza'],
  ['course', 'Dinner'],
  ['course', 'Lunch'],
  ['cuisine', 'French'],
  ['cuisine', 'Italian'],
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

interface Sketch {
  id: string;
  name: string;
  description: string;
  appliance: 'cooker' | 'thermometer' | 'oven';
  /** The grill or oven that a thermometer watches. */
  cookedIn?: string;
  difficulty: 'Easy' | 'Medium' | 'Advanced';
  minutes: number;
  portions: string;
  tagNames: string[];
  /** Amount, unit and name. */
  ingredients: [string, string, string][];
  steps: string[];
}

const units: Record<string, string> = { gram: 'g', cup: 'c', tablespoon: 'tbsp', piece: '' };
const modelNumbers = { cooker: 'TP21-6-WIFI', thermometer: 'TV12-4D-HUB', oven: 'TV11' };
const applianceNames = { cooker: 'Torvel Cooker', thermometer: 'Torvel Quill', oven: 'Torvel MiniOven' };

/** A whole recipe as the search service holds it. */
function writeOut(sketch: Sketch, index: number) {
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
    total_time: minutes * 60,
    active_time: minutes * 20,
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
    profiles: [{ profile: { profile_id: 'torvel-kitchen', name: 'Torvel Kitchen' } }],
    tags: tags
      .filter((tag) => sketch.tagNames.includes(tag.name))
      .map((tag) => ({ tag_id: tag.tag_id, tag })),
    howtos: [],
    tools: [{ tool: { tool_id: 'cutting-board', name: 'Cutting board' } }],
    ingredient_sections: [
      {
        ingredient_section_recipe_id: `${id}-all`,
        ingredient_section: { ingredient_section_id: 'all', name: 'Ingredients' },
      },
    ],
    ingredients: sketch.ingredients.map(([fraction, unit, ingredient], position) => ({
      ingredient_recipe_id: `${id}-ingredient-${position + 1}`,
      ingredient_section_recipe_id: `${id}-all`,
      step_id: `${id}-step-1`,
      fraction,
      unit: { name: unit, abbreviation: units[unit] ?? unit },
      ingredient: { ingredient_id: ingredient.replaceAll(' ', '-'), name: ingredient, post: '' },
      optional_info: '',
      is_main: position === 0 ? 1 : 0,
    })),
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

const sketches: Sketch[] = [
  {
    id: 'beef-stew',
    name: 'Beef Stew with Red Wine',
    description: 'Tender beef and root vegetables under pressure.',
    appliance: 'cooker',
    difficulty: 'Medium',
    minutes: 75,
    portions: '4',
    tagNames: ['One Pot', 'Gluten Free', 'Stew', 'Dinner', 'French'],
    ingredients: [
      ['800', 'gram', 'beef chuck'],
      ['3', 'piece', 'carrots'],
      ['1 1/2', 'cup', 'red wine'],
    ],
    steps: [
      'Cut the beef into large cubes and brown them on all sides.',
      'Add the carrots and the wine and close the lid.',
      'Cook under high pressure for 35 minutes, then let the steam out.',
    ],
  },
  {
    id: 'roast-chicken',
    name: 'Roast Chicken with Lemon',
    description: 'Crisp skin and juicy meat, watched by a probe.',
    appliance: 'thermometer',
    cookedIn: 'Oven',
    difficulty: 'Easy',
    minutes: 90,
    portions: '4',
    tagNames: ['Gluten Free', 'Roast', 'Dinner', 'Holidays'],
    ingredients: [
      ['1', 'piece', 'whole chicken'],
      ['1', 'piece', 'lemon'],
      ['2', 'tablespoon', 'butter'],
    ],
    steps: [
      'Rub the chicken with the butter and put the lemon inside.',
      'Push the probe into the thickest part of the breast.',
      'Roast until the probe reads 160 °F, then let the chicken rest.',
    ],
  },
  {
    id: 'margherita-pizza',
    name: 'Pizza Margherita',
    description: 'A small pizza for a quick lunch.',
    appliance: 'oven',
    difficulty: 'Easy',
    minutes: 25,
    portions: '2',
    tagNames: ['Under 30 Minutes', 'Vegetarian', 'Pizza', 'Lunch', 'Italian'],
    ingredients: [
      ['300', 'gram', 'pizza dough'],
      ['1/2', 'cup', 'tomato sauce'],
      ['120', 'gram', 'mozzarella'],
    ],
    steps: [
      'Heat the oven to 450 °F.',
      'Roll out the dough, spread the sauce on it and add the cheese.',
      'Bake until the rim is brown.',
    ],
  },
];

export const recipes = sketches.map(writeOut);

/** The sections of the Recipes tab; `filters` choose their recipes. */
export const screenSections = [
  { title: 'New Recipes', component: 'carousel', type: 'new', filters: { sort_by: 'updated_at-desc' } },
  { title: 'Dinner Tonight', component: 'scrolling', type: 'dinner', filters: { meals: 'Dinner' } },
  {
    title: 'Ready Soon',
    component: 'scrolling',
    type: 'quick',
    filters: { conveniences: 'Under 30 Minutes' },
  },
];
