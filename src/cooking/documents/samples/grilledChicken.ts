import { createRecipeDocument, createTimerInstruction, ingredient } from './createRecipeDocument';

/** Sample recipe for a hub. Its alerts say when to baste the chicken and when to take it off the grill. */
export const grilledChicken = createRecipeDocument({
  name: 'Barbecue Chicken from the Grill',
  picture: 'roast-chicken',
  ingredients: [
    ingredient(1, '1', 'whole', 'chicken', {
      preparation: 'backbone cut out, pressed flat',
      category: 'meat',
    }),
    ingredient(2, '1', 'Tbsp', 'salt', { category: 'pantry' }),
    ingredient(3, '1', 'Tbsp', 'smoked paprika', { category: 'pantry' }),
    ingredient(4, '2', 'tsp', 'brown sugar', { category: 'pantry' }),
    ingredient(5, '1', 'Tbsp', 'oil', { category: 'pantry' }),
    ingredient(6, '3/4', 'cup', 'barbecue sauce', {
      notes: 'check its label for wheat',
      category: 'pantry',
      allergens: ['mustard'],
    }),
  ],
  sections: [
    {
      section: 'Prepare',
      steps: [
        {
          name: 'Mix the rub',
          text: 'Mix the salt, the paprika and the sugar.',
          ingredient_ids: ['ing_2', 'ing_3', 'ing_4'],
        },
        {
          name: 'Season the chicken',
          text: 'Rub the chicken with the oil, and then with the spices on both sides.',
          estimated_time_minutes: 5,
          ingredient_ids: ['ing_1', 'ing_5'],
          tips: ['Reach below the skin of the breast, too.'],
        },
        {
          name: 'Heat the grill',
          text: 'Heat one half of the grill to a medium heat and leave the other half off.',
          estimated_time_minutes: 15,
          equipment: ['grill'],
          ai: {
            tips: ['Around 375°F under the lid is right.'],
            warnings: ['Never leave a lit grill alone.'],
          },
        },
        {
          name: 'Oil the grate',
          text: 'Brush the grate clean, and rub it with an oiled towel.',
          equipment: ['grill brush', 'tongs'],
        },
      ],
    },
    {
      section: 'Grill',
      steps: [
        {
          name: 'Insert the probe',
          text: 'Push the probe into the thickest part of the breast, from the front, without touching bone.',
          ingredient_ids: ['ing_1'],
          probe_instruction: {
            instruction_type: 'INSERT_PROBE',
            parameters: {
              image: 'insert_probe_chicken_breast',
              description: 'The thickest part of the breast',
              final_step: 5,
            },
          },
        },
        {
          name: 'Put the chicken on',
          text: 'Lay the chicken on the cool half, skin up, with its legs towards the heat.',
          ingredient_ids: ['ing_1'],
        },
        {
          name: 'Start the cook',
          text: 'Close the lid and start the cook. You will be told when it is time to baste.',
          estimated_time_minutes: 50,
          probe_instruction: {
            instruction_type: 'START_COOK',
            parameters: {
              target_temp: 165,
              target_temp_f: 165,
              remove_temp: 165,
              remove_temp_f: 165,
              rest_time: 900,
              doneness: 'Well Done',
              final_step: 9,
              cooking_state_notifications: [
                { notification_id: 'baste', notification_category: 'Baste Food', percent: 45 },
                { notification_id: 'remove', notification_category: 'Remove From Heat', percent: 100 },
              ],
            },
          },
        },
        {
          name: 'Baste the chicken',
          text: 'When you are told to baste, brush the chicken with half of the sauce, and close the lid again.',
          equipment: ['brush'],
          ingredient_ids: ['ing_6'],
          probe_instruction: {
            instruction_type: 'DISPLAY_COOK_NOTIFICATION',
            parameters: { notification_id: 'baste' },
          },
        },
        {
          name: 'Take the chicken off',
          text: 'At 165°F take the chicken off the grill and let it rest on a board. Leave the probe in.',
          equipment: ['cutting board'],
          ingredient_ids: ['ing_1'],
          probe_instruction: { instruction_type: 'DISPLAY_REMOVE_FOOD' },
          step_instruction: createTimerInstruction(900, 'The chicken has rested', 'You can carve it now.'),
        },
      ],
    },
    {
      section: 'Serve',
      steps: [
        {
          name: 'Carve',
          text: 'Pull the probe out, and cut off the legs, the wings and the breasts.',
          equipment: ['sharp knife'],
          ai: { tips: [], warnings: ['The probe is hot.'] },
        },
        {
          name: 'Serve',
          text: 'Serve the chicken with the rest of the sauce.',
          ingredient_ids: ['ing_6'],
        },
      ],
    },
  ],
  rest: {
    description: 'A flat chicken that cooks evenly beside the fire, sticky with sauce.',
    datePublished: '2025-06-18',
    dateModified: '2025-11-14',
    prepTime: 'PT25M',
    cookTime: 'PT50M',
    totalTime: 'PT1H30M',
    recipeYield: '4 servings',
    recipeCategory: ['Dinner'],
    recipeCuisine: ['American'],
    keywords: 'chicken, grill, barbecue, summer',
    nutrition: { '@type': 'NutritionInformation', servingSize: '1/4 chicken' },
    suitableForDiet: ['https://schema.org/LowLactoseDiet'],
    'torvel:equipment': [
      { item: 'Grill with a lid', essential: true, ai: { alternatives: ['Oven at 400°F'] } },
      { item: 'Thermometer', essential: true },
      { item: 'Brush', essential: false, notes: 'for the sauce' },
    ],
    'torvel:nutrition': {
      '@type': 'NutritionInformation',
      per_serving: { serving_size: '1/4 chicken' },
      ai: {
        notes: 'Estimated from the ingredients.',
        estimated_values: {
          calories: 610,
          protein_g: 52,
          fat_g: 34,
          carbohydrates_g: 23,
          fiber_g: 1,
          sugar_g: 19,
          sodium_mg: 1450,
        },
        health_highlights: ['Rich in protein'],
        dietary_modifications: { 'lower-sugar': 'Baste with lemon and oil instead.' },
      },
    },
    'torvel:tips': ['Sauce burns: keep the chicken away from the flames once it is basted.'],
    'torvel:ai': {
      tips: ['Salt the chicken on the evening before, for a crisper skin.'],
      skill_level_tips: {
        beginner: ['Ask the butcher to cut out the backbone.'],
        intermediate: ['Move it above the heat for the last two minutes.'],
      },
      common_mistakes: ['Opening the lid to look'],
      success_tips: ['Trust the probe, not the clock.'],
      make_ahead_notes: 'The rub keeps for months.',
    },
    'torvel:dietary_info': {
      tags: ['dairy-free', 'nut-free'],
      allergens: ['mustard'],
      dietary_restrictions: ['dairy-free', 'nut-free'],
      suitable_for_diet: ['dairy-free'],
      ai: {
        dietary_notes: {},
        allergen_details: { mustard: 'In most barbecue sauces.' },
        substitution_for_restrictions: {},
      },
    },
    'torvel:source_attribution': {
      original_author: 'Torvel Kitchen',
      original_author_type: 'Organization',
      date_published: '2025-06-18',
      import_date: '2025-11-14',
      source_type: 'legacy_import',
      modifications_made: false,
      appliance_model: 'TV12',
      recipe_developer: 'Torvel Kitchen',
    },
    'torvel:seasonality': ['summer'],
    'torvel:occasions': ['barbecue'],
  },
});
