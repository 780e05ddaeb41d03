/*
 * Builds a recipe document of seven steps in which one oven cooks twice, and exports it. The steps
 * are numbered through both sections, so "Fry the salmon" is step 5 although it opens the second
 * section. The roast starts at step 3 and has final_step 4, because the salmon is salted while the
 * potatoes are in the oven; the air frying starts and ends with step 5. These numbers have to
 * follow when steps are added or moved. The 25 minutes of the roast come back as timer_minutes of
 * step 4, and a test keeps that timer from getting shorter than the roast.
 */
import { createRecipeDocument, ingredient } from './createRecipeDocument';

/**
 * Spread into the three oven instructions, in steps 2, 3 and 5. The instruction_type is left to
 * each of them, because step 2 only lights up a rack with DISPLAY while the other two send
 * START_COOK. The cooks also differ in the form of their parameters: the roast gives temperature_f
 * 425, the air frying temperature_c 180, and the function codes are written as "roast" and
 * "AIR-FRY". Code that reads this sample has to cope with both forms, so don't align them without
 * checking what depends on the difference.
 */
const oven = { device_category: 'TV11', appliance_code: 'tv11_smart_oven' };

/** Sample recipe for the mini oven: roasting, then air frying. */
export const salmon = createRecipeDocument({
  name: 'Crisp Salmon with Lemon Potatoes',
  picture: 'dill-salmon',
  ingredients: [
    ingredient(1, '1 1/2', 'lb', 'small waxy potatoes', { preparation: 'halved' }),
    ingredient(2, '3', 'Tbsp', 'olive oil'),
    ingredient(3, '2', '', 'lemons', { preparation: 'one sliced, one cut into wedges' }),
    ingredient(4, '4', '', 'salmon fillets', { notes: 'with skin', allergens: ['fish'] }),
    ingredient(5, '2', 'tsp', 'salt'),
    ingredient(6, '1', 'handful', 'dill', { preparation: 'chopped', optional: true }),
  ],
  sections: [
    {
      section: 'Roast',
      steps: [
        {
          name: 'Season the potatoes',
          text: 'Toss the potatoes with two spoons of the oil, the lemon slices and half of the salt. Spread them on the tray, cut side down.',
          estimated_time_minutes: 10,
          ingredient_ids: ['ing_1', 'ing_2', 'ing_3', 'ing_5'],
          tips: ['Dry potatoes brown better: pat them with a towel first.'],
        },
        {
          name: 'Slide the tray in',
          text: 'Slide the tray onto the middle rack. Its light shows you where.',
          appliance_instruction: {
            ...oven,
            instruction_type: 'DISPLAY',
            function_code: 'set_rack_led',
            parameters: { rack_position: 'middle' },
          },
        },
        {
          name: 'Roast the potatoes',
          text: 'Roast the potatoes until they are golden and a knife goes in easily.',
          appliance_instruction: {
            ...oven,
            instruction_type: 'START_COOK',
            function_code: 'roast',
            parameters: {
              temperature_f: 425,
              duration_minutes: 25,
              rack_position: 'middle',
              convection: true,
              final_step: 4,
            },
          },
        },
        {
          name: 'Salt the salmon',
          text: 'Meanwhile rub the salmon with the rest of the oil and salt, and leave it on the counter until the potatoes are done.',
          timer_minutes: 25,
          ingredient_ids: ['ing_2', 'ing_4', 'ing_5'],
        },
      ],
    },
    {
      section: 'Fry',
      steps: [
        {
          name: 'Fry the salmon',
          text: 'Take the potatoes out and keep them covered. Lay the salmon into the basket, skin up, and start the oven.',
          ingredient_ids: ['ing_4'],
          appliance_instruction: {
            ...oven,
            instruction_type: 'START_COOK',
            function_code: 'AIR-FRY',
            parameters: {
              temperature_c: 180,
              duration_minutes: 6,
              rack_position: 'NO_RACK',
              convection: true,
              final_step: 5,
            },
          },
        },
        {
          name: 'Let it rest',
          text: 'When the oven is done, let the salmon rest on a warm plate, still with its skin up so that it stays crisp.',
          timer_minutes: 1.5,
        },
        {
          name: 'Serve',
          text: 'Serve the salmon on the potatoes, with the lemon wedges and dill.',
          ingredient_ids: ['ing_3', 'ing_6'],
        },
      ],
    },
  ],
  rest: {
    description: 'Salmon with a crackling skin on roasted potatoes, from one small oven.',
    prepTime: 'PT15M',
    cookTime: 'PT35M',
    totalTime: 'PT50M',
    recipeYield: '4 servings',
    recipeCategory: 'Dinner',
    keywords: 'salmon, potatoes, lemon, air fryer',
    'torvel:tips': ['Fillets of one thickness are done at the same time.'],
  },
});
