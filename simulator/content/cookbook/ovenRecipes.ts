import { bakeFor, chooseDoneness, coolFor, endOven, startOven, whenPreheated } from './recipeCommands.ts';
import type { RecipeSketch } from './sketch.ts';

/** Recipes for the oven. Temperatures are in °F. */
export const ovenRecipes: RecipeSketch[] = [
  {
    id: 'margherita-pizza',
    name: 'Pizza Margherita',
    description: 'Tomato, mozzarella and basil on a thin crust, for a quick lunch.',
    appliance: 'oven',
    difficulty: 'Easy',
    minutes: 25,
    activeMinutes: 10,
    portions: '2',
    nutrition: [590, 24, 74, 21],
    tagNames: ['Under 30 Minutes', 'Vegetarian', 'Pizza & Breads', 'Lunch', 'Italian'],
    tools: ['Rolling pin'],
    ingredients: [
      ['300', 'gram', 'pizza dough', 'at room temperature'],
      ['1', 'tablespoon', 'olive oil'],
      ['1/2', 'cup', 'tomato sauce'],
      ['120', 'gram', 'mozzarella', 'torn'],
      ['8', 'piece', 'basil leaves'],
    ],
    parts: [
      {
        name: 'Get Ready',
        commands: [
          startOven('pizza', 'BAKE', { target_cavity_temp: 450, fan_speed: 1, rack_position: 'bottom' }),
        ],
        steps: [
          'Put the rack in the lowest position and heat the oven.',
          'Roll the dough out to 11 inches and lay it on the tray, rubbed with half of the oil.',
          'Spread the sauce up to a finger from the rim and scatter the mozzarella over it.',
        ],
      },
      {
        name: 'Bake',
        waitsFor: whenPreheated('pizza'),
        steps: [
          'Slide the tray into the hot oven.',
          {
            text: 'Bake the pizza until the rim is brown in spots.',
            timer: bakeFor(11, 'pizza', 'remove'),
            endsItself: true,
          },
        ],
      },
      {
        name: 'Serve',
        commands: [endOven],
        steps: ['Add the basil leaves and the rest of the oil, and cut the pizza at once.'],
      },
    ],
  },
  {
    id: 'chocolate-chip-cookies',
    name: 'Chocolate Chip Cookies',
    description: 'Crisp at the edge and soft inside. One bowl, one tray.',
    appliance: 'oven',
    difficulty: 'Easy',
    minutes: 35,
    activeMinutes: 15,
    portions: '12',
    nutrition: [205, 2, 27, 10],
    tagNames: ['Vegetarian', 'Sweets', 'Dessert', 'American', 'Holidays'],
    tools: ['Mixing bowl', 'Baking paper'],
    ingredients: [
      ['1 1/4', 'cup', 'flour'],
      ['1/2', 'cup', 'soft butter'],
      ['1/2', 'cup', 'brown sugar'],
      ['1', 'piece', 'egg'],
      ['1/2', 'teaspoon', 'baking soda'],
      ['3/4', 'cup', 'chocolate chips'],
    ],
    parts: [
      {
        name: 'Mix the Dough',
        commands: [
          startOven('cookies', 'BAKE', { target_cavity_temp: 350, fan_speed: 1, rack_position: 'middle' }),
        ],
        steps: [
          'Put the rack in the middle and line the tray with baking paper. The oven gets hot while you mix.',
          'Beat the butter with the sugar until it is pale, about *2 minutes*. Then beat in the egg.',
          'Stir in the flour and the baking soda, only until no white is left, and then the chocolate chips.',
          'Set 12 spoonfuls of dough on the tray, two fingers apart.',
        ],
      },
      {
        name: 'Bake',
        waitsFor: whenPreheated('cookies'),
        steps: [
          'The oven is hot. Slide the tray onto the middle rack and close the door.',
          {
            text: 'Bake the cookies for 6 minutes, until their edges begin to set.',
            timer: bakeFor(6, 'cookies', 'rotate'),
            endsItself: true,
          },
          {
            text: 'Turn the tray around and bake for another 5 minutes. The cookies still look too soft then, and that is right.',
            timer: bakeFor(5, 'cookies', 'remove'),
            endsItself: true,
          },
        ],
      },
      {
        name: 'Cool',
        commands: [endOven],
        steps: [
          {
            text: 'Take the tray out and leave the cookies on it for 5 minutes. They set while they cool.',
            timer: coolFor(5, 'cookies'),
          },
          'Move them to a rack, or to a plate. What is left tomorrow keeps in a tin for five days.',
        ],
      },
    ],
  },
  {
    id: 'rosemary-potatoes',
    name: 'Crisp Rosemary Potatoes',
    description: 'Air-fried with a spoonful of oil, and as crisp as from the pan.',
    appliance: 'oven',
    difficulty: 'Easy',
    minutes: 40,
    activeMinutes: 10,
    portions: '4',
    nutrition: [170, 4, 31, 4],
    tagNames: ['Gluten Free', 'Vegetarian', 'Vegan', 'Sides', 'Dinner', 'Italian'],
    tools: ['Cutting board', 'Mixing bowl'],
    ingredients: [
      ['700', 'gram', 'small potatoes', 'halved'],
      ['1', 'tablespoon', 'olive oil'],
      ['1', 'tablespoon', 'chopped rosemary'],
      ['1', 'teaspoon', 'salt'],
    ],
    parts: [
      {
        name: 'Get Ready',
        commands: [
          chooseDoneness({
            Golden: { total_time: 22 * 60, is_chef_pick: true },
            Crisp: { total_time: 26 * 60 },
          }),
          startOven('potatoes', 'AIR_FRY', {
            target_cavity_temp: 400,
            fan_speed: 3,
            rack_position: 'middle',
          }),
        ],
        steps: [
          'Put the rack in the middle, and choose how brown you like your potatoes. The oven gets hot meanwhile.',
          'Dry the potatoes well, then toss them with the oil, the rosemary and the salt.',
          'Spread them in the air-fry basket, the cut sides down.',
        ],
      },
      {
        name: 'Air-Fry',
        waitsFor: whenPreheated('potatoes'),
        steps: [
          'Slide the basket into the hot oven.',
          {
            text: 'Air-fry the potatoes until the oven calls, and shake the basket then.',
            timer: bakeFor(12, 'potatoes', 'shake'),
            endsItself: true,
          },
          'Spread them out again and let the oven finish. They are done when they rustle in the basket.',
        ],
      },
      { name: 'Serve', commands: [endOven], steps: ['Taste for salt and serve them at once.'] },
    ],
  },
  {
    id: 'salmon-bagel',
    name: 'Toasted Bagel with Salmon',
    appliance: 'oven',
    difficulty: 'Easy',
    minutes: 10,
    activeMinutes: 5,
    portions: '1',
    nutrition: [460, 23, 55, 16],
    tagNames: ['Under 30 Minutes', 'Seafood', 'Breakfast', 'American'],
    tools: [],
    ingredients: [
      ['1', 'piece', 'bagel', 'halved'],
      ['2', 'tablespoon', 'cream cheese'],
      ['50', 'gram', 'smoked salmon'],
      ['1/2', 'piece', 'red onion', 'in thin rings'],
      ['1', 'teaspoon', 'capers'],
    ],
    parts: [
      {
        name: 'Toast',
        commands: [startOven('bagel', 'TOAST', { rack_position: 'middle' })],
        steps: [
          'Lay the halves of the bagel on the wire rack with their cut sides up.',
          {
            text: 'Toast them until they are golden. The oven calls when they are.',
            timer: bakeFor(4, 'bagel', 'remove', false),
          },
        ],
      },
      {
        name: 'Top',
        commands: [endOven],
        steps: ['Spread the halves with the cheese and top them with the salmon, the onion and the capers.'],
      },
    ],
  },
  {
    id: 'milk-rolls',
    name: 'Soft Milk Rolls',
    description: 'They rise in the warm oven and are baked in it, too.',
    appliance: 'oven',
    difficulty: 'Medium',
    minutes: 50,
    activeMinutes: 15,
    portions: '8',
    nutrition: [190, 6, 32, 4],
    tagNames: ['Vegetarian', 'Pizza & Breads', 'Breakfast', 'American'],
    tools: ['Mixing bowl', 'Baking paper'],
    ingredients: [
      ['350', 'gram', 'flour'],
      ['1', 'cup', 'warm milk'],
      ['2', 'teaspoon', 'dry yeast'],
      ['1', 'tablespoon', 'sugar'],
      ['30', 'gram', 'soft butter'],
    ],
    parts: [
      {
        name: 'Let It Rise',
        commands: [startOven('dough', 'PROOF', { target_cavity_temp: 90, rack_position: 'middle' })],
        steps: [
          'Knead the flour, the milk, the yeast, the sugar and the butter for 5 minutes, and put the bowl into the oven.',
          {
            text: 'Let the dough rise until it has nearly doubled.',
            timer: bakeFor(15, 'dough', 'remove', false),
            endsItself: true,
          },
        ],
      },
      {
        name: 'Shape',
        commands: [
          endOven,
          startOven('rolls', 'BAKE', { target_cavity_temp: 375, fan_speed: 1, rack_position: 'middle' }),
        ],
        steps: [
          'Take the bowl out and line the tray with baking paper. The oven gets hot meanwhile.',
          'Shape eight balls and set them on the tray, two fingers apart.',
        ],
      },
      {
        name: 'Bake',
        waitsFor: whenPreheated('rolls'),
        steps: [
          'Slide the tray into the hot oven.',
          {
            text: 'Bake the rolls until they are golden.',
            timer: bakeFor(12, 'rolls', 'remove'),
            endsItself: true,
          },
        ],
      },
      { name: 'Serve', commands: [endOven], steps: ['Let them cool for as long as you can wait.'] },
    ],
  },
];
