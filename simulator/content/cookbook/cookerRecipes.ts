import { pressureCook, sear, startUnlinkedTimer, steam, stopCooker, time } from './recipeCommands.ts';
import type { RecipeSketch } from './sketch.ts';

/**
 * Recipes for the cooker. A step that starts the cooker ends as soon as the cooker runs, so what the user does during
 * the cook belongs to the next step.
 */
export const cookerRecipes: RecipeSketch[] = [
  {
    id: 'beef-stew',
    name: 'Beef Stew with Red Wine',
    description:
      'Tender beef and carrots in a dark sauce, with green beans that steam in the same pot while the stew rests.',
    appliance: 'cooker',
    difficulty: 'Medium',
    minutes: 110,
    activeMinutes: 35,
    portions: '4',
    nutrition: [540, 46, 18, 26],
    tagNames: ['One Pot', 'Gluten Free', 'Stews', 'Dinner', 'French'],
    tools: ['Cutting board', 'Wooden spoon', 'Steam rack'],
    ingredients: [
      ['800', 'gram', 'stewing beef', 'in cubes of 1 1/2 inches'],
      ['2', 'tablespoon', 'oil'],
      ['1', 'piece', 'onion', 'chopped'],
      ['2', 'tablespoon', 'tomato paste'],
      ['1 1/2', 'cup', 'red wine'],
      ['3', 'piece', 'carrots', 'thickly sliced'],
      ['1', 'cup', 'beef stock'],
      ['2', 'piece', 'bay leaves'],
      ['300', 'gram', 'green beans', 'trimmed'],
      ['1', 'tablespoon', 'butter'],
    ],
    parts: [
      {
        name: 'Brown the Beef',
        steps: [
          'Pat the beef dry with paper and salt it on all sides. Wet meat boils in its juice instead of browning.',
          {
            text: 'Pour the oil into the open pot and press Start on the cooker. It gets as hot as a pan.',
            commands: [sear(15)],
          },
          {
            text: 'Brown the beef in *two batches*, about 3 minutes a side, and lift it onto a plate. Soften the onion in the fat. Add the tomato paste and let it darken for *2 minutes*: that is where the sauce gets its color.',
            commands: [time(2)],
          },
          'Pour in the wine and scrape up what sticks to the pot. Let half of it boil away.',
        ],
      },
      {
        name: 'Cook the Stew',
        steps: [
          'Add the beef with its juice, the carrots, the stock and the bay leaves. Close the lid, turn it until it locks and set the regulator to *Sealing*.',
          {
            text: 'Press Start on the cooker. The stew cooks under high pressure for 35 minutes, and then the pressure falls by itself.',
            commands: [pressureCook(35, 'natural')],
            video: 'placeholder',
          },
          'Open the lid away from your face. Take out the bay leaves, taste for salt and spoon the stew into a warm bowl. Cover it: it gets better while it rests.',
        ],
      },
      {
        name: 'Steam the Beans',
        steps: [
          'Rinse the pot and pour in a cup of water. Lay the beans on the steam rack, close the lid and set the regulator to *Venting*.',
          {
            text: 'Steam the beans for 5 minutes. They stay green and keep their bite.',
            commands: [steam(5)],
          },
          'Toss the beans with the butter and a pinch of salt, and bring them to the table with the stew.',
        ],
      },
    ],
  },
  {
    id: 'chicken-stock',
    name: 'Golden Chicken Stock',
    description:
      'Clear, deep stock from what a roast leaves behind. It keeps for three months in the freezer.',
    appliance: 'cooker',
    isOld: true,
    difficulty: 'Easy',
    minutes: 100,
    activeMinutes: 10,
    nutrition: [45, 6, 2, 1],
    tagNames: [],
    tools: ['Fine sieve'],
    ingredients: [
      ['1', 'piece', 'chicken carcass'],
      ['1', 'piece', 'leek', 'washed and halved'],
      ['2', 'piece', 'carrots'],
      ['10', 'piece', 'peppercorns'],
      ['8', 'cup', 'cold water'],
    ],
    uses: ['roast-chicken'],
    parts: [
      {
        name: 'Cook',
        steps: [
          'Put the carcass, the leek, the carrots and the peppercorns into the pot, and the water last. Stay below the line for liquids and lock the lid.',
          {
            text: 'Press Start on the cooker. It cooks for an hour and lets the pressure fall by itself, or the stock would turn cloudy.',
            commands: [pressureCook(60, 'natural')],
          },
          'Pour the stock through the sieve, let it cool and lift off the fat.',
        ],
      },
    ],
  },
  {
    id: 'mushroom-risotto',
    name: 'Mushroom Risotto',
    description: 'Creamy rice without the stirring: the pressure does the work in six minutes.',
    appliance: 'cooker',
    difficulty: 'Easy',
    minutes: 28,
    activeMinutes: 12,
    portions: '4',
    nutrition: [430, 13, 62, 12],
    tagNames: ['One Pot', 'Under 30 Minutes', 'Gluten Free', 'Rice & Grains', 'Dinner', 'Italian'],
    tools: ['Wooden spoon', 'Grater'],
    ingredients: [
      ['1 1/2', 'cup', 'risotto rice'],
      ['250', 'gram', 'mushrooms', 'sliced'],
      ['2', 'tablespoon', 'butter'],
      ['1', 'piece', 'shallot', 'chopped'],
      ['1/2', 'cup', 'white wine'],
      ['3 1/2', 'cup', 'chicken stock'],
      ['1/2', 'cup', 'grated Parmesan'],
    ],
    uses: ['chicken-stock'],
    parts: [
      {
        name: 'Fry',
        steps: [
          {
            text: 'Put half of the butter into the open pot and press Start on the cooker. It gets as hot as a pan.',
            commands: [sear(10)],
          },
          'Brown the mushrooms in the butter and take a spoonful of them out for the top. Add the shallot and the rice and stir until the rice looks glassy. Pour in the wine and wait until it is gone.',
        ],
      },
      {
        name: 'Cook',
        steps: [
          'Add the stock and scrape the bottom clean, so that nothing burns. Lock the lid.',
          {
            text: 'Press Start on the cooker. After 6 minutes it lets the steam out at once: keep your hands away from the valve.',
            commands: [pressureCook(6, 'quick')],
          },
          'Stir in the Parmesan and the rest of the butter until the rice is creamy. Top it with the mushrooms.',
        ],
      },
    ],
  },
  {
    id: 'chickpea-curry',
    name: 'Coconut Chickpea Curry',
    description: 'From dry chickpeas to dinner in little more than an hour, without soaking.',
    appliance: 'cooker',
    difficulty: 'Easy',
    minutes: 70,
    activeMinutes: 10,
    portions: '4',
    nutrition: [470, 16, 52, 23],
    tagNames: ['One Pot', 'Gluten Free', 'Vegetarian', 'Vegan', 'Curries', 'Dinner', 'Indian'],
    tools: ['Wooden spoon'],
    ingredients: [
      ['1 1/2', 'cup', 'dry chickpeas'],
      ['1', 'piece', 'onion', 'chopped'],
      ['2', 'tablespoon', 'curry paste'],
      ['400', 'gram', 'chopped tomatoes'],
      ['2', 'cup', 'water'],
      ['1 1/2', 'cup', 'coconut milk'],
      ['1', 'tablespoon', 'lime juice'],
    ],
    parts: [
      {
        name: 'Fry',
        steps: [
          {
            text: 'Put the onion and the curry paste into the open pot and press Start on the cooker. It gets as hot as a pan.',
            commands: [sear(5)],
          },
        ],
      },
      {
        name: 'Cook',
        steps: [
          'Fry the onion with the curry paste until it smells good. Add the chickpeas, the tomatoes and the water. Lock the lid.',
          {
            text: 'Press Start on the cooker. It cooks for 40 minutes and then lets the steam out in bursts.',
            commands: [pressureCook(40, 'pulse')],
          },
          {
            text: 'Stir in the coconut milk and the lime juice and let the curry stand for 3 minutes: it thickens as it cools.',
            commands: [time(3)],
          },
        ],
      },
    ],
  },
  {
    id: 'pork-goulash',
    name: 'Pork Goulash',
    description: 'Red, rich and patient: the cooker keeps it warm until everybody is at home.',
    appliance: 'cooker',
    difficulty: 'Easy',
    minutes: 75,
    activeMinutes: 20,
    portions: '4',
    nutrition: [480, 41, 14, 28],
    tagNames: ['One Pot', 'Gluten Free', 'Dinner'],
    tools: ['Wooden spoon'],
    ingredients: [
      ['800', 'gram', 'pork shoulder', 'in cubes of 1 1/2 inches'],
      ['1', 'tablespoon', 'oil'],
      ['2', 'piece', 'onions', 'sliced'],
      ['3', 'tablespoon', 'sweet paprika'],
      ['1', 'cup', 'vegetable stock'],
      ['1/2', 'cup', 'sour cream'],
    ],
    parts: [
      {
        name: 'Brown the Pork',
        steps: [
          {
            text: 'Pour the oil into the open pot and press Start on the cooker. It gets as hot as a pan.',
            commands: [sear(15)],
          },
          'Brown the pork shoulder with the onions until both have some color.',
          {
            text: 'Paprika turns bitter in a hot pot. The cooker stops when you continue to the next step.',
            commands: [stopCooker],
          },
          {
            text: 'Stir in the paprika and let it stand for 2 minutes, so that the fat takes up the color.',
            commands: [startUnlinkedTimer(2)],
          },
        ],
      },
      {
        name: 'Cook the Goulash',
        steps: [
          'Add the stock and scrape the bottom clean. Lock the lid.',
          {
            text: 'Press Start on the cooker. It cooks for 30 minutes, lets the pressure fall by itself and keeps the goulash warm.',
            commands: [pressureCook(30, 'natural', { isKeptWarm: true })],
          },
          'Stir in the sour cream when everybody is at the table.',
        ],
      },
    ],
  },
];
