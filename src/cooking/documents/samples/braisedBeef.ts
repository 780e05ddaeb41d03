/*
 * Builds one recipe document at import time and exports it, for the appliance that the constant
 * below identifies. The eleven steps stand in three sections, but createRecipeDocument numbers
 * them straight through, so the place of a step in the literal decides its number. Both cooks name
 * their last step by that number: the searing starts at step 2 and has final_step 6, the slow
 * cooking starts at step 9 and has final_step 10. Whoever inserts, removes or moves a step has to
 * adjust these values, and the expectations in sampleRecipes.test.ts. Steps refer to ingredients
 * by "ing_" and the number passed to ingredient().
 */
import { createRecipeDocument, createTimerInstruction, ingredient } from './createRecipeDocument';

/**
 * Shared by the two instructions that start a cook, in steps 2 and 9. It can hold instruction_type
 * because both are START_COOK. Each instruction spreads it first and then adds its own
 * function_code and parameters, so a key written after the spread would win over the one here. The
 * cooking_time that they add is in seconds: 14400 / 60 = 240 minutes, the four hours of step 9.
 * The searing has 1800 / 60 = 30 minutes, which covers the estimates of steps 2 to 6: 5 + 5 + 5 +
 * 4 + 2 = 21 minutes.
 */
const cooker = {
  instruction_type: 'START_COOK',
  device_category: 'TP21',
  appliance_code: 'tp21_smart_cooker',
};

/** Sample recipe for the pressure cooker: searing, then slow cooking. */
export const braisedBeef = createRecipeDocument({
  name: 'Slow-Braised Beef with Root Vegetables',
  picture: 'beef-stew',
  ingredients: [
    ingredient(1, '3', 'lb', 'beef chuck', { preparation: 'in large cubes', category: 'meat' }),
    ingredient(2, '2', 'tsp', 'salt', { category: 'pantry' }),
    ingredient(3, '2', 'Tbsp', 'oil', { category: 'pantry' }),
    ingredient(4, '1', 'large', 'yellow onion', { preparation: 'sliced', category: 'produce' }),
    ingredient(5, '3', 'Tbsp', 'tomato paste', { category: 'pantry' }),
    ingredient(6, '1', 'cup', 'red wine', { notes: 'or beef stock', category: 'drinks' }),
    ingredient(7, '2', 'cups', 'beef stock', { category: 'pantry' }),
    ingredient(8, '4', '', 'carrots', { preparation: 'in thick slices', category: 'produce' }),
    ingredient(9, '2', '', 'parsnips', { preparation: 'in thick slices', category: 'produce' }),
    ingredient(10, '3', 'sprigs', 'thyme', { category: 'produce' }),
    ingredient(11, '2', 'Tbsp', 'parsley', { preparation: 'chopped', optional: true, category: 'produce' }),
  ],
  sections: [
    {
      section: 'Sear',
      steps: [
        {
          name: 'Season the beef',
          text: 'Pat the beef dry and season it with the salt.',
          estimated_time_minutes: 5,
          equipment: ['paper towels'],
          ingredient_ids: ['ing_1', 'ing_2'],
          tips: ['Wet meat steams instead of browning.'],
          ai: {
            tips: ['Take the beef out of the fridge half an hour before.'],
            warnings: ['Wash your hands after touching raw meat.'],
          },
        },
        {
          name: 'Heat the pot',
          text: 'Start the cooker and let the pot get hot.',
          estimated_time_minutes: 5,
          appliance_instruction: {
            ...cooker,
            function_code: 'saute',
            parameters: {
              cooking_method: 'METHOD_SEAR_SAUTE',
              cooking_time: 1800,
              temp_level: 'High',
              preheat: true,
              final_step: 6,
            },
          },
        },
        {
          name: 'Brown the first half',
          text: 'Add half of the oil and half of the beef, in one layer. Leave it alone until it is deeply brown.',
          estimated_time_minutes: 5,
          ingredient_ids: ['ing_1', 'ing_3'],
          step_instruction: createTimerInstruction(
            300,
            'Turn the beef',
            'The first side should be brown now.',
          ),
          ai: { tips: [], visual_cues: ['It lets go of the pot by itself when it is brown.'] },
        },
        {
          name: 'Brown the second half',
          text: 'Take the beef out, and brown the rest of it in the rest of the oil.',
          estimated_time_minutes: 5,
          ingredient_ids: ['ing_1', 'ing_3'],
          step_instruction: createTimerInstruction(
            300,
            'Turn the beef',
            'The second half should be brown now.',
          ),
        },
        {
          name: 'Soften the onion',
          text: 'Take out this beef too. Stir the onion and the tomato paste in the pot until the onion is soft.',
          estimated_time_minutes: 4,
          ingredient_ids: ['ing_4', 'ing_5'],
          step_instruction: createTimerInstruction(240, 'The onion is soft', 'Go on with the wine.'),
        },
        {
          name: 'Add the wine',
          text: 'Pour in the wine and scrape what is brown off the bottom.',
          estimated_time_minutes: 2,
          equipment: ['wooden spoon'],
          ingredient_ids: ['ing_6'],
          ai: { tips: [], technique_name: 'Deglazing' },
        },
      ],
    },
    {
      section: 'Braise',
      steps: [
        {
          name: 'Fill the pot',
          text: 'Put the beef back, with its juices, the carrots, the parsnips and the thyme.',
          ingredient_ids: ['ing_1', 'ing_8', 'ing_9', 'ing_10'],
        },
        {
          name: 'Add the stock',
          text: 'Pour in the stock. It should come halfway up the beef. Close the lid.',
          ingredient_ids: ['ing_7'],
        },
        {
          name: 'Cook slowly',
          text: 'Start the cooker, and do something else for the next four hours.',
          estimated_time_minutes: 240,
          appliance_instruction: {
            ...cooker,
            function_code: 'slow_cook',
            parameters: {
              cooking_method: 'METHOD_SLOW_COOK',
              cooking_time: 14400,
              temp_level: 'High',
              final_step: 10,
            },
          },
        },
        {
          name: 'Try the beef',
          text: 'After the four hours a fork should pull the beef apart. Take out the thyme, and season the sauce.',
          equipment: ['fork'],
          ingredient_ids: ['ing_2'],
        },
      ],
    },
    {
      section: 'Serve',
      steps: [
        {
          name: 'Serve',
          text: 'Serve the beef in deep plates, with the parsley on top.',
          ingredient_ids: ['ing_11'],
          ai: { tips: [], serving_suggestions: ['Mashed potatoes take up the sauce.'] },
        },
      ],
    },
  ],
  rest: {
    description: 'Chuck that browns and braises in one pot until it falls apart.',
    datePublished: '2025-10-02',
    dateModified: '2025-11-14',
    prepTime: 'PT20M',
    cookTime: 'PT4H',
    totalTime: 'PT4H20M',
    recipeYield: '6 servings',
    recipeCategory: ['Dinner', 'Main course'],
    recipeCuisine: 'French',
    keywords: 'beef, braise, slow cooker, winter',
    nutrition: { '@type': 'NutritionInformation', servingSize: '1 1/2 cups' },
    suitableForDiet: ['https://schema.org/GlutenFreeDiet', 'https://schema.org/LowLactoseDiet'],
    'torvel:equipment': [
      { item: 'Pressure cooker', essential: true, notes: 'with its inner pot' },
      {
        item: 'Wooden spoon',
        essential: false,
        ai: {
          alternatives: ['Silicone spatula'],
          alternative_notes: { 'Silicone spatula': 'Scrapes as well.' },
        },
      },
    ],
    'torvel:nutrition': {
      '@type': 'NutritionInformation',
      per_serving: { serving_size: '1 1/2 cups' },
      ai: {
        notes: 'Estimated from the ingredients.',
        estimated_values: {
          calories: 520,
          protein_g: 46,
          fat_g: 26,
          carbohydrates_g: 20,
          fiber_g: 4,
          sugar_g: 8,
          sodium_mg: 980,
        },
        health_highlights: ['Rich in iron'],
        dietary_modifications: { 'lower-sodium': 'Take stock without salt.' },
      },
    },
    'torvel:tips': ['It tastes even better on the next day.'],
    'torvel:ai': {
      tips: ['Brown in two batches: a full pot cools down.', 'Skim off the fat before you serve.'],
      skill_level_tips: {
        beginner: ['Have everything cut before you start the cooker.'],
        intermediate: ['Boil the sauce down while the beef rests.'],
      },
      common_mistakes: ['Turning the beef too early'],
      success_tips: ['Cut the vegetables thick, so that they keep their shape.'],
      make_ahead_notes: 'Keeps for three days in the fridge.',
    },
    'torvel:dietary_info': {
      tags: ['gluten-free', 'dairy-free'],
      allergens: ['sulfites'],
      dietary_restrictions: ['gluten-free', 'dairy-free'],
      suitable_for_diet: ['gluten-free'],
      ai: {
        dietary_notes: { alcohol: 'Stock in place of the wine works, too.' },
        allergen_details: { sulfites: 'In the wine.' },
        substitution_for_restrictions: {},
      },
    },
    'torvel:source_attribution': {
      original_author: 'Torvel Kitchen',
      original_author_type: 'Organization',
      date_published: '2025-10-02',
      import_date: '2025-11-14',
      source_type: 'legacy_import',
      modifications_made: false,
      appliance_model: 'TP21',
      recipe_developer: 'Torvel Kitchen',
    },
    'torvel:seasonality': ['fall', 'winter'],
    'torvel:occasions': ['Sunday dinner'],
  },
});
