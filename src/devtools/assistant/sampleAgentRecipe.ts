interface Step {
  name: string;
  text: string;
  [member: string]: unknown;
}

const ingredient = (id: number, amount: string, unit: string, item: string, more: object = {}) => ({
  id: `ing_${id}`,
  item,
  amount,
  unit,
  ...more,
});

/** Numbers the steps continuously through all sections. */
function number(sections: { section: string; steps: Step[] }[]) {
  let count = 0;
  return sections.map(({ section, steps }) => ({
    section,
    steps: steps.map((step) => {
      count += 1;
      return { '@type': 'HowToStep', step_number: count, url: `#step_${count}`, ...step, completed: false };
    }),
  }));
}

const saute = (duration_minutes: number, temp_level: 'Low' | 'Med') => ({
  instruction_type: 'START_COOK',
  device_category: 'TP21',
  function_code: 'saute',
  appliance_code: 'tp21_smart_cooker',
  parameters: { duration_minutes, temp_level },
});

const equipment = ['pressure cooker', 'wooden spoon'];

/** Example of a recipe from the assistant, with all members that it can have. */
export const sampleAgentRecipe = {
  '@type': 'Recipe',
  name: 'Coconut Lentil Curry',
  description: 'Red lentils in a mild coconut curry, with spinach stirred in at the end.',
  recipeCategory: 'Main course',
  recipeCuisine: 'Indian',
  prepTime: 'PT10M',
  cookTime: 'PT35M',
  totalTime: 'PT45M',
  recipeYield: '4 servings',
  keywords: 'lentils, curry, one pot, vegan',
  recipeInstructions: [
    {
      '@type': 'HowToStep',
      name: 'Chop the vegetables',
      text: 'Chop the onion, the garlic and the ginger.',
      url: '#step_1',
    },
    {
      '@type': 'HowToStep',
      name: 'Soften the onion',
      text: 'Cook the onion in the oil until it is soft.',
      url: '#step_2',
    },
  ],
  nutrition: { '@type': 'NutritionInformation', servingSize: '1 bowl' },
  suitableForDiet: ['https://schema.org/VeganDiet', 'https://schema.org/GlutenFreeDiet'],
  'torvel:ingredients': [
    ingredient(1, '1.5', 'cups', 'red lentils', { preparation: 'rinsed', category: 'pantry' }),
    ingredient(2, '2', 'Tbsp', 'coconut oil', { category: 'pantry', substitutions: ['any other oil'] }),
    ingredient(3, '1', '', 'yellow onion', { preparation: 'chopped', category: 'produce' }),
    ingredient(4, '4', 'cloves', 'garlic', { preparation: 'chopped', category: 'produce' }),
    ingredient(5, '1', 'Tbsp', 'ginger', { preparation: 'grated', category: 'produce' }),
    ingredient(6, '2', 'Tbsp', 'curry powder', { category: 'spices', allergens: ['mustard'] }),
    ingredient(7, '1', 'tsp', 'ground cumin', { category: 'spices' }),
    ingredient(8, '1', 'can', 'chopped tomatoes', { category: 'pantry' }),
    ingredient(9, '2.5', 'cups', 'vegetable stock', { category: 'pantry', allergens: ['celery'] }),
    ingredient(10, '1', 'can', 'coconut milk', { category: 'pantry', substitutions: ['cream'] }),
    ingredient(11, '3', 'cups', 'spinach', { category: 'produce', substitutions: ['kale'] }),
    ingredient(12, '1', 'Tbsp', 'lime juice', { category: 'produce' }),
    ingredient(13, '0.25', 'cup', 'cilantro', { preparation: 'torn', optional: true, category: 'produce' }),
  ],
  'torvel:instructions': number([
    {
      section: 'Prepare',
      steps: [
        {
          name: 'Chop the vegetables',
          text: 'Chop the onion, the garlic and the ginger.',
          estimated_time_minutes: 10,
          equipment: ['knife', 'cutting board'],
          ingredient_ids: ['ing_3', 'ing_4', 'ing_5'],
        },
      ],
    },
    {
      section: 'Cook',
      steps: [
        {
          name: 'Soften the onion',
          text: 'Cook the onion in the oil until it is soft.',
          timer_minutes: 5,
          equipment,
          ingredient_ids: ['ing_2', 'ing_3'],
          appliance_instruction: saute(5, 'Med'),
        },
        {
          name: 'Toast the spices',
          text: 'Stir in the garlic, the ginger, the curry powder and the cumin until they smell good.',
          timer_minutes: 2,
          equipment,
          ingredient_ids: ['ing_4', 'ing_5', 'ing_6', 'ing_7'],
          appliance_instruction: saute(2, 'Med'),
        },
        {
          name: 'Simmer the lentils',
          text: 'Add the lentils, the tomatoes and the stock. Simmer until the lentils fall apart, and stir now and then.',
          timer_minutes: 20,
          equipment,
          ingredient_ids: ['ing_1', 'ing_8', 'ing_9'],
          appliance_instruction: saute(20, 'Low'),
        },
        {
          name: 'Add the coconut milk',
          text: 'Pour in the coconut milk and let the curry thicken.',
          timer_minutes: 8,
          equipment,
          ingredient_ids: ['ing_10'],
          appliance_instruction: saute(8, 'Low'),
        },
      ],
    },
    {
      section: 'Finish',
      steps: [
        {
          name: 'Stir in the spinach',
          text: 'Stir in the spinach and the lime juice. The heat of the pot is enough for the leaves.',
          estimated_time_minutes: 2,
          equipment: ['wooden spoon'],
          ingredient_ids: ['ing_11', 'ing_12'],
        },
        {
          name: 'Serve',
          text: 'Fill the curry into bowls and scatter the cilantro over it.',
          estimated_time_minutes: 2,
          equipment: ['bowls'],
          ingredient_ids: ['ing_13'],
          ai: { serving_suggestions: ['Serve it with rice or warm flatbread.'] },
        },
      ],
    },
  ]),
  'torvel:equipment': [
    {
      item: 'Pressure cooker',
      essential: true,
      ai: { alternatives: ['A heavy pot'], alternative_notes: 'Stir more often on a stove.' },
    },
    { item: 'Wooden spoon', essential: true },
    { item: 'Grater', essential: false },
  ],
  'torvel:tips': ['It tastes even better on the next day.'],
  'torvel:ai': {
    tips: [
      'Rinse the lentils until the water stays clear, or the curry foams.',
      'Add a little water when it gets too thick.',
    ],
    skill_level_tips: {
      beginner: 'Have everything chopped before you turn on the heat.',
      intermediate: 'Toast whole cumin and grind it yourself.',
    },
    common_mistakes: ['The spices burn when the pot is too hot.'],
    success_tips: ['Salt it at the end: the stock brings some.'],
  },
  'torvel:dietary_info': {
    tags: ['vegan', 'gluten-free'],
    allergens: ['Mustard', 'Celery'],
    dietary_restrictions: ['vegan'],
    suitable_for_diet: ['vegan', 'vegetarian', 'gluten-free'],
    ai: {
      dietary_notes: 'Look for a stock without gluten.',
      allergen_details: { Mustard: 'in some curry powders', Celery: 'in most vegetable stocks' },
      substitution_for_restrictions: { Celery: 'Use water and a little more salt in place of the stock.' },
    },
  },
  'torvel:nutrition': {
    '@type': 'NutritionInformation',
    per_serving: { serving_size: '1 bowl' },
    ai: {
      estimated_values: {
        calories: 460,
        protein_g: 19,
        fat_g: 22,
        carbohydrates_g: 51,
        fiber_g: 11,
        sugar_g: 8,
      },
      notes: 'Estimated from the ingredients.',
      health_highlights: ['Much fiber', 'Much plant protein'],
      dietary_modifications: ['Light coconut milk has half of the fat.'],
    },
  },
  'torvel:source_attribution': {
    modifications_made: true,
    modifications_description: 'Written for a pressure cooker.',
    ai: {
      enhancements_added: ['appliance settings', 'nutrition estimates'],
      import_confidence_scores: {
        ingredient_parsing: 0.97,
        step_extraction: 0.94,
        appliance_parameters: 0.88,
        timing_extraction: 0.9,
      },
      ai_generation_date: '2026-02-03T10:15:00Z',
      ai_model: 'sample',
      human_reviewed: false,
    },
  },
  'torvel:seasonality': ['autumn', 'winter'],
  'torvel:occasions': ['weeknight', 'meal prep'],
  extractor_output: {
    raw: `### Dish
name: Coconut Lentil Curry
cuisine: Indian
servings: 4

### Times
prep: 10 minutes
cook: 35 minutes

### Ingredients
- 1.5 cups red lentils, rinsed
- 2 Tbsp coconut oil
- 1 yellow onion, 4 cloves garlic, 1 Tbsp ginger
- 2 Tbsp curry powder, 1 tsp ground cumin
- 1 can chopped tomatoes, 2.5 cups vegetable stock, 1 can coconut milk
- 3 cups spinach, 1 Tbsp lime juice, cilantro if you like

### Steps
- chop, soften the onion, toast the spices
- simmer the lentils for 20 minutes, add the coconut milk
- stir in the spinach and serve
`,
  },
};
