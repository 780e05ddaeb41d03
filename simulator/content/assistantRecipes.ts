/** A recipe that the assistant can write, with the words that ask for it. */
interface Dish {
  /**
   * Has no word boundaries, so it also matches inside longer words: /rice/i finds "price". Without
   * the g flag the pattern keeps no position between calls and can be used again and again.
   */
  promptPattern: RegExp;
  /**
   * Typed loosely because the recipes differ in shape. recipeCategory is a string for the chicken
   * and an array for the risotto, and equipment, nutrition and tips are only there for some.
   */
  recipe: object;
}

/**
 * A step as written by hand, before number() adds its position. Only the name and the text are
 * required. The index signature lets through extras such as ingredient_ids, timer_minutes or
 * probe_instruction, so the compiler doesn't notice a misspelled extra.
 */
interface Step {
  name: string;
  text: string;
  [member: string]: unknown;
}

/**
 * The part that instructions for the oven have in common. A step spreads it into its
 * appliance_instruction and adds the function_code and the parameters.
 */
const oven = {
  instruction_type: 'START_COOK',
  device_category: 'TV11',
  appliance_code: 'tv11_smart_oven',
};
/**
 * The same for the cooker, shared by the risotto and the rice. The steps spread it first, so a
 * member that they write after it would win.
 */
const cooker = {
  instruction_type: 'START_COOK',
  device_category: 'TP21',
  appliance_code: 'tp21_smart_cooker',
};

/**
 * The id is what steps refer to in ingredient_ids, so a number must be unique within its recipe
 * and change together with those lists. Numbers start again at 1 in each recipe. The amount is
 * text, and the unit is empty for things that are counted, such as 8 chicken thighs. Without a
 * preparation the member is left out entirely, instead of being there as undefined.
 */
const ingredient = (id: number, amount: string, unit: string, item: string, preparation?: string) => ({
  id: `ing_${id}`,
  item,
  amount,
  unit,
  ...(preparation && { preparation }),
});

/** Numbers the steps across all sections. */
function number(sections: { section: string; steps: Step[] }[]) {
  // Kept outside the loops so that a new section goes on counting. In the chicken recipe "Prepare"
  // gets steps 1 and 2, and "Roast" gets 3 and 4.
  let count = 0;
  return sections.map(({ section, steps }) => ({
    section,
    steps: steps.map((step) => {
      count += 1;
      // The step is spread last, so a member that it sets itself, such as completed, would replace
      // the default.
      return { '@type': 'HowToStep', step_number: count, url: `#step${count}`, completed: false, ...step };
    }),
  }));
}

/**
 * The times are written by hand and have to agree: the two steps of 5 minutes make up the prepTime
 * of 10, the roast of 35 minutes is the cookTime, and together they give the totalTime of 45. The
 * final_step of 3 is the number that number() gives to the roasting step, so a step inserted
 * before it means raising final_step too.
 */
const chicken = {
  '@type': 'Recipe',
  name: 'Crisp Lemon Chicken Thighs',
  description: 'Chicken thighs with a crisp skin, roasted over slices of lemon.',
  prepTime: 'PT10M',
  cookTime: 'PT35M',
  totalTime: 'PT45M',
  recipeYield: '4',
  recipeCategory: 'Main course',
  recipeCuisine: 'Mediterranean',
  keywords: 'chicken, lemon, weeknight',
  'torvel:ingredients': [
    ingredient(1, '8', '', 'chicken thighs', 'patted dry'),
    ingredient(2, '1.5', 'tsp', 'salt'),
    ingredient(3, '2', '', 'lemons', 'in slices'),
    ingredient(4, '1', 'Tbsp', 'olive oil'),
    { ...ingredient(5, '4', 'sprigs', 'thyme'), optional: true },
  ],
  'torvel:instructions': number([
    {
      section: 'Prepare',
      steps: [
        {
          name: 'Season the chicken',
          text: 'Rub the thighs with the oil and the salt.',
          estimated_time_minutes: 5,
          ingredient_ids: ['ing_1', 'ing_2', 'ing_4'],
        },
        {
          name: 'Fill the tray',
          text: 'Lay the lemon slices and the thyme on the tray and the thighs on top, with their skin up.',
          estimated_time_minutes: 5,
          ingredient_ids: ['ing_3', 'ing_5'],
        },
      ],
    },
    {
      section: 'Roast',
      steps: [
        {
          name: 'Roast',
          text: 'Roast the thighs until their skin is golden and crisp.',
          appliance_instruction: {
            ...oven,
            function_code: 'roast',
            parameters: {
              temperature_f: 425,
              duration_minutes: 35,
              rack_position: 'middle',
              convection: true,
              final_step: 3,
            },
          },
        },
        { name: 'Rest', text: 'Let the thighs rest before you serve them.', timer_minutes: 5 },
      ],
    },
  ]),
  'torvel:equipment': [{ item: 'Baking tray', essential: true }],
  'torvel:ai': { tips: ['Dry skin gets crisp: pat the thighs well.'] },
  'torvel:nutrition': {
    ai: {
      estimated_values: {
        calories: 410,
        protein_g: 36,
        fat_g: 28,
        carbohydrates_g: 3,
        fiber_g: 1,
        sugar_g: 1,
      },
    },
  },
};

/**
 * Uses the cooker twice. The first cook starts in step 1 and has final_step 2, as the rice is
 * toasted in the same heat; the second starts and ends with step 3. The cooking_time values only
 * fit into the cookTime of 20 minutes as seconds: 600 and 360 are 10 and 6 minutes, while the
 * oven's duration_minutes counts minutes. Yield and category have another form than in the chicken
 * recipe, "4 servings" instead of "4" and a list instead of a text, so readers must accept both.
 */
const risotto = {
  '@type': 'Recipe',
  name: 'Mushroom Risotto',
  description: 'Creamy rice with browned mushrooms, without the stirring.',
  prepTime: 'PT10M',
  cookTime: 'PT20M',
  totalTime: 'PT30M',
  recipeYield: '4 servings',
  recipeCategory: ['Main course', 'Vegetarian'],
  recipeCuisine: 'Italian',
  'torvel:ingredients': [
    ingredient(1, '12', 'oz', 'mushrooms', 'sliced'),
    ingredient(2, '2', 'Tbsp', 'butter'),
    ingredient(3, '1.5', 'cups', 'arborio rice'),
    ingredient(4, '4', 'cups', 'vegetable stock'),
    ingredient(5, '0.5', 'cup', 'parmesan', 'grated'),
  ],
  'torvel:instructions': number([
    {
      section: 'Brown',
      steps: [
        {
          name: 'Brown the mushrooms',
          text: 'Melt the butter in the pot and brown the mushrooms.',
          ingredient_ids: ['ing_1', 'ing_2'],
          appliance_instruction: {
            ...cooker,
            function_code: 'saute',
            parameters: {
              cooking_method: 'METHOD_SEAR_SAUTE',
              cooking_time: 600,
              temp_level: 'High',
              final_step: 2,
            },
          },
        },
        { name: 'Toast the rice', text: 'Stir in the rice until it shines.', ingredient_ids: ['ing_3'] },
      ],
    },
    {
      section: 'Cook',
      steps: [
        {
          name: 'Cook under pressure',
          text: 'Pour in the stock, close the lid and cook the rice.',
          ingredient_ids: ['ing_4'],
          appliance_instruction: {
            ...cooker,
            function_code: 'pressure_cook',
            parameters: {
              cooking_method: 'METHOD_PRESSURE_COOK',
              cooking_time: 360,
              pressure_level: 'High',
              release_type: 'Quick',
              final_step: 3,
            },
          },
        },
        { name: 'Finish', text: 'Stir in the parmesan.', ingredient_ids: ['ing_5'] },
      ],
    },
  ]),
  'torvel:tips': 'Rinse nothing: the starch makes it creamy.',
  'torvel:dietary_info': { allergens: ['Milk'] },
};

/** An incomplete recipe, such as the assistant can write: it has no cooking time for the cooker. */
const rice = {
  '@type': 'Recipe',
  name: 'Basmati Rice',
  description: 'Loose, fragrant rice for any curry.',
  prepTime: 'PT5M',
  cookTime: 'PT15M',
  totalTime: 'PT20M',
  recipeYield: '4 servings',
  recipeCategory: 'Side dish',
  'torvel:ingredients': [
    ingredient(1, '2', 'cups', 'basmati rice'),
    ingredient(2, '2.25', 'cups', 'water'),
    ingredient(3, '0.5', 'tsp', 'salt'),
  ],
  'torvel:instructions': number([
    {
      section: 'Cook',
      steps: [
        {
          name: 'Rinse the rice',
          text: 'Rinse the rice until the water stays clear. Put it into the pot with the water and the salt.',
          ingredient_ids: ['ing_1', 'ing_2', 'ing_3'],
        },
        {
          name: 'Cook the rice',
          text: 'Close the lid and cook the rice under pressure.',
          appliance_instruction: {
            ...cooker,
            function_code: 'pressure_cook',
            parameters: { cooking_method: 'METHOD_RICE', pressure_level: 'High', final_step: 2 },
          },
        },
        { name: 'Fluff it up', text: 'Loosen the rice with a fork.' },
      ],
    },
  ]),
};

/** An incomplete recipe, such as the assistant can write: it doesn't say when to take the food off the heat. */
const turkey = {
  '@type': 'Recipe',
  name: 'Grilled Turkey Breast',
  description: 'Turkey under a sticky glaze, cooked beside the fire.',
  prepTime: 'PT10M',
  cookTime: 'PT50M',
  totalTime: 'PT1H10M',
  recipeYield: '4',
  recipeCategory: 'Main course',
  'torvel:ingredients': [
    ingredient(1, '2', 'lb', 'turkey breast'),
    ingredient(2, '2', 'tsp', 'salt'),
    ingredient(3, '0.5', 'cup', 'barbecue sauce'),
  ],
  'torvel:instructions': number([
    {
      section: 'Grill',
      steps: [
        {
          name: 'Insert the probe',
          text: 'Salt the turkey and push the probe into its thickest part.',
          ingredient_ids: ['ing_1', 'ing_2'],
          probe_instruction: {
            instruction_type: 'INSERT_PROBE',
            parameters: { description: 'The thickest part', final_step: 1 },
          },
        },
        {
          name: 'Start the cook',
          text: 'Lay the turkey on the cool half of the grill and close the lid.',
          probe_instruction: {
            instruction_type: 'START_COOK',
            parameters: {
              target_temp: 165,
              target_temp_f: 165,
              rest_time: 600,
              final_step: 4,
              cooking_state_notifications: [
                { notification_id: 'baste', notification_category: 'Baste Food', percent: 45 },
              ],
            },
          },
        },
        {
          name: 'Baste the turkey',
          text: 'Brush the turkey with the sauce when you are told to, and close the lid again.',
          ingredient_ids: ['ing_3'],
          probe_instruction: {
            instruction_type: 'DISPLAY_COOK_NOTIFICATION',
            parameters: { notification_id: 'baste' },
          },
        },
        {
          name: 'Take the turkey off',
          text: 'Take the turkey off the grill and let it rest on a board.',
          probe_instruction: { instruction_type: 'DISPLAY_REMOVE_FOOD' },
        },
        { name: 'Serve', text: 'Slice the turkey across the grain.' },
      ],
    },
  ]),
};

/**
 * A prompt can match several entries, so their order matters to a reader that takes the first
 * match. "Mushroom rice" fits the risotto and the rice, and "chicken with rice" fits the chicken
 * and the rice; plain rice comes after both. "Oven" leads to the chicken because that is the only
 * recipe here with an instruction for the oven. The recipes are built once, when the module loads,
 * and are shared from then on: whoever wants to change one, for example to mark a step as
 * completed, has to copy it first.
 */
export const recipesByPrompt: readonly Dish[] = [
  { promptPattern: /chicken|poulet|oven/i, recipe: chicken },
  { promptPattern: /risotto|mushroom/i, recipe: risotto },
  { promptPattern: /rice|riz/i, recipe: rice },
  { promptPattern: /turkey|dinde/i, recipe: turkey },
];
