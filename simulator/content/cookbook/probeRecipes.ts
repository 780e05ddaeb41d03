import { ambientAlert, chooseDoneness, cookAlert, readProbe, rest, startProbe } from './recipeCommands.ts';
import type { RecipeSketch } from './sketch.ts';

/** Recipes for the thermometer. Temperatures are in °F. */
export const probeRecipes: RecipeSketch[] = [
  {
    id: 'roast-chicken',
    name: 'Roast Chicken with Lemon',
    description: 'Crisp skin and juicy meat, because a probe shows when it’s done.',
    appliance: 'thermometer',
    cookedIn: 'Oven',
    difficulty: 'Easy',
    minutes: 90,
    activeMinutes: 15,
    portions: '4',
    nutrition: [610, 54, 2, 42],
    tagNames: ['Gluten Free', 'Roasts', 'Dinner', 'French', 'Holidays'],
    tools: ['Roasting tray', 'Kitchen string'],
    ingredients: [
      ['1', 'piece', 'whole chicken', 'about 4 lb'],
      ['3', 'tablespoon', 'soft butter'],
      ['2', 'teaspoon', 'salt'],
      ['1', 'piece', 'lemon', 'halved'],
      ['4', 'piece', 'garlic cloves'],
      ['1', 'piece', 'sprig of thyme'],
    ],
    parts: [
      {
        name: 'Get Ready',
        isManual: true,
        steps: [
          'Heat the oven to 425 °F. Pat the chicken dry and rub it with the butter and the salt.',
          'Put the lemon, the garlic cloves and the thyme inside and tie the legs together.',
        ],
      },
      {
        name: 'Roast',
        steps: [
          {
            text: 'Push the probe into the thickest part of the breast, away from the bone.',
            commands: [
              readProbe,
              chooseDoneness({ Juicy: { target_temp: 165, remove_temp: 160, is_usda_approved: true } }),
            ],
          },
          { text: 'Slide the tray into the lower half of the oven.', commands: [startProbe] },
          {
            text: 'Roast the chicken for about an hour and ten minutes. There is nothing to baste or to turn.',
            commands: [
              cookAlert('remove', {
                instruction: 'Take the chicken out of the oven.',
                picture: 'roast-chicken',
                at: 'remove_temp',
                minutes: 70,
              }),
            ],
          },
          {
            text: 'Let the chicken rest for 10 minutes, uncovered. It comes to 165 °F by itself.',
            commands: rest(10),
          },
          'Pull out the probe, cut off the string and carve. Squeeze the warm lemon over the meat.',
        ],
      },
    ],
  },
  {
    id: 'ribeye-steak',
    name: 'Reverse-Seared Ribeye',
    description: 'Slowly to the right temperature, then a short, fierce sear. Pink from edge to edge.',
    appliance: 'thermometer',
    cookedIn: 'Grill',
    difficulty: 'Medium',
    minutes: 60,
    activeMinutes: 15,
    portions: '2',
    nutrition: [690, 52, 1, 53],
    tagNames: ['Gluten Free', 'Grilled', 'Dinner', 'American'],
    tools: ['Tongs'],
    ingredients: [
      ['2', 'piece', 'ribeye steaks', '1 1/2 inches thick'],
      ['2', 'teaspoon', 'coarse salt'],
      ['1', 'tablespoon', 'olive oil'],
      ['1', 'piece', 'sprig of rosemary'],
    ],
    parts: [
      {
        name: 'Get Ready',
        isManual: true,
        steps: [
          'Rub the salt into the steaks on both sides, an hour ahead if there is time.',
          'Heat one side of the grill to *250 °F* and leave the other side without fire. Close the lid.',
        ],
      },
      {
        name: 'Grill and Rest',
        // The recipe has only one part, because a probe's cook and its alerts end with the part.
        steps: [
          {
            text: 'Push the probe into the *side* of the thicker steak until its tip is in the middle of the meat, away from bone and fat.',
            commands: [readProbe],
          },
          {
            text: 'How do you like your steak? The probe calls you in time.',
            commands: [
              chooseDoneness({
                'Medium Rare': { target_temp: 135, remove_temp: 130, image: 'img_rare', is_chef_pick: true },
                Medium: { target_temp: 145, remove_temp: 140, image: 'img_medium', is_usda_approved: true },
                'Well Done': {
                  target_temp: 160,
                  remove_temp: 155,
                  image: 'img_well',
                  is_usda_approved: true,
                },
              }),
            ],
          },
          {
            text: 'Lay the steaks on the side without fire, the probe’s handle away from the heat, and close the lid.',
            commands: [startProbe, ambientAlert(200, 300)],
          },
          {
            text: 'Leave the lid closed. The heat reaches the middle slowly, and evenly.',
            commands: [
              cookAlert('flip', {
                instruction: 'Turn the steaks over.',
                picture: 'ribeye-steak-turn',
                at: '(initial_temp + target_temp) / 2',
                percent: 50,
                minutes: 18,
              }),
            ],
          },
          {
            text: 'Let the other side catch up. Meanwhile heat the fire as high as it goes and get the oil.',
            commands: [
              cookAlert('move', {
                instruction: 'Rub the steaks with the oil and move them over the fire.',
                picture: 'ribeye-steak-sear',
                at: 'target_temp - 15',
                percent: 85,
                minutes: 18,
              }),
            ],
          },
          {
            text: 'Sear the steaks for about a minute a side, until they have a dark crust. Stay with them: this goes fast.',
            commands: [
              cookAlert('remove', {
                instruction: 'Take the steaks off the fire.',
                picture: 'ribeye-steak-plate',
                at: 'target_temp - 5',
                minutes: 2,
              }),
            ],
          },
          {
            text: 'Lay the rosemary on the steaks and let them rest for 5 minutes. They get a little warmer still, and keep their juice.',
            commands: rest(5),
          },
          'Pull out the probe with a cloth: it is hot. Cut the steaks across the grain and serve them at once.',
        ],
      },
    ],
  },
  {
    id: 'dill-salmon',
    name: 'Salmon with Dill Butter',
    description: 'Taken out early, so that it stays moist.',
    appliance: 'thermometer',
    cookedIn: 'Oven',
    difficulty: 'Easy',
    minutes: 25,
    activeMinutes: 10,
    portions: '2',
    nutrition: [420, 34, 2, 31],
    tagNames: ['Under 30 Minutes', 'Gluten Free', 'Seafood', 'Dinner', 'Nordic'],
    tools: ['Baking dish'],
    ingredients: [
      ['2', 'piece', 'salmon fillets', 'with their skin'],
      ['2', 'tablespoon', 'soft butter'],
      ['1', 'tablespoon', 'chopped dill'],
      ['1/2', 'teaspoon', 'salt'],
      ['1/2', 'piece', 'lemon'],
    ],
    parts: [
      {
        name: 'Get Ready',
        isManual: true,
        steps: [
          'Heat the oven to 375 °F. Mix the butter with the dill, the salt and a few drops of the lemon.',
          'Lay the fillets in the dish on their skin and spread the butter over them.',
        ],
      },
      {
        name: 'Bake',
        steps: [
          {
            text: 'Push the probe into the thickest fillet from the side.',
            commands: [
              readProbe,
              chooseDoneness({
                Moist: { target_temp: 125, remove_temp: 120, is_chef_pick: true },
                Firm: { target_temp: 145, remove_temp: 140, is_usda_approved: true },
              }),
            ],
          },
          { text: 'Put the dish into the middle of the oven.', commands: [startProbe] },
          {
            text: 'Bake the salmon for about a quarter of an hour.',
            commands: [
              cookAlert('remove', {
                instruction: 'Take the salmon out.',
                picture: 'dill-salmon',
                at: 'remove_temp',
                minutes: 14,
              }),
            ],
          },
          {
            text: 'Let the salmon rest for 3 minutes. Serve it with what is left of the lemon.',
            commands: rest(3),
          },
        ],
      },
    ],
  },
  {
    id: 'pulled-pork',
    name: 'Smoked Pulled Pork',
    description: 'A long Saturday for the smoker, and a quiet one for you: the hub calls when it is time.',
    appliance: 'thermometer',
    cookedIn: 'Smoker',
    difficulty: 'Advanced',
    minutes: 600,
    activeMinutes: 40,
    portions: '10',
    nutrition: [560, 48, 8, 36],
    tagNames: ['Gluten Free', 'Grilled', 'Dinner', 'American', 'Holidays'],
    tools: ['Foil', 'Two forks'],
    ingredients: [
      ['3', 'kilogram', 'pork shoulder'],
      ['3', 'tablespoon', 'brown sugar'],
      ['2', 'tablespoon', 'paprika'],
      ['2', 'tablespoon', 'salt'],
      ['1', 'teaspoon', 'cayenne pepper'],
      ['1/2', 'cup', 'apple juice'],
    ],
    parts: [
      {
        name: 'Get Ready',
        isManual: true,
        steps: [
          'Mix the sugar, the paprika, the salt and the pepper and rub them into the shoulder on the evening before.',
          'Heat the smoker to 250 °F.',
        ],
      },
      {
        name: 'Smoke',
        steps: [
          {
            text: 'Push the probe into the middle of the meat, away from the bone.',
            commands: [readProbe, chooseDoneness({ 'Falls Apart': { target_temp: 203, remove_temp: 203 } })],
          },
          {
            text: 'Put the pork into the smoker and close the door.',
            commands: [startProbe, ambientAlert(215, 285)],
          },
          {
            text: 'Smoke it for five to six hours. The temperature may stop rising for a while. That’s normal. You need the foil and the apple juice after that.',
            commands: [
              cookAlert('wrap', {
                instruction: 'Wrap the pork in foil with the apple juice and put it back.',
                picture: 'pulled-pork',
                at: '165',
                percent: 70,
                minutes: 330,
              }),
            ],
          },
          {
            text: 'Leave it in the foil for another three hours. Now the meat gets tender.',
            commands: [
              cookAlert('remove', {
                instruction: 'Take the pork out and leave it in its foil.',
                picture: 'pulled-pork',
                at: 'remove_temp',
                minutes: 180,
              }),
            ],
          },
          { text: 'Let the pork rest for an hour in the foil, wrapped in a towel.', commands: rest(60) },
          { text: '', video: 'films/pulled-pork' },
        ],
      },
    ],
  },
  {
    id: 'maple-salmon',
    name: 'Maple-Glazed Salmon',
    description: 'Sweet, sharp and shiny, and on the table in half an hour.',
    appliance: 'thermometer',
    cookedIn: 'Oven',
    difficulty: 'Easy',
    minutes: 30,
    activeMinutes: 10,
    portions: '2',
    nutrition: [440, 34, 15, 27],
    tagNames: ['Under 30 Minutes', 'Gluten Free', 'Seafood', 'Dinner', 'American'],
    tools: ['Baking dish'],
    ingredients: [
      ['2', 'piece', 'salmon fillets', 'with their skin'],
      ['2', 'tablespoon', 'maple syrup'],
      ['1', 'tablespoon', 'mustard'],
      ['1/2', 'teaspoon', 'salt'],
    ],
    parts: [
      {
        name: 'Get Ready',
        isManual: true,
        steps: [
          'Heat the oven to 400 °F. Stir the maple syrup, the mustard and the salt into a glaze.',
          'Lay the fillets in the dish on their skin and brush them with the glaze.',
        ],
      },
      {
        name: 'Bake',
        steps: [
          {
            text: 'Push the probe into the thickest fillet from the side.',
            commands: [
              readProbe,
              chooseDoneness({
                Tender: { target_temp: 130, is_chef_pick: true },
                Firm: { target_temp: 145, is_usda_approved: true },
              }),
            ],
          },
          { text: 'Put the dish into the middle of the oven.', commands: [startProbe] },
          {
            text: 'Bake the salmon for about a quarter of an hour.',
            commands: [
              cookAlert('remove', {
                instruction: 'Take the salmon out of the oven.',
                picture: 'maple-salmon',
                at: 'remove_temp',
                minutes: 15,
              }),
            ],
          },
          { text: 'Let the glaze set for 2 minutes.', commands: rest(2) },
          'Pull out the probe and serve the salmon with what is left in the dish.',
        ],
      },
    ],
  },
];
