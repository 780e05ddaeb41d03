import { expect, test } from 'vitest';
import { readRecipe } from './readRecipe';
import { shouldEndCookingSession } from './sessionEnd';
import { createTimers, flattenSteps, getRecipeKey } from './steps';

const stepsOf = (document: unknown) => flattenSteps(readRecipe(document));

/** Whether the appliance's cook ends when somebody leaves a step, for each step. */
const endsOf = (document: unknown) => {
  const steps = stepsOf(document);
  return steps.map((step, index) => shouldEndCookingSession(step, steps[index + 1], steps));
};

const F = false;
const T = true;

/** Two sections. Each step is a method that is started, or nothing. */
const cooks = (...sections: (string | 0)[][]) => ({
  'torvel:instructions': sections.map((steps, index) => ({
    section: `Part ${index}`,
    steps: steps.map((cooking_method) => ({
      text: 'Wait',
      ...(cooking_method && {
        appliance_instruction: { instruction_type: 'START_COOK', parameters: { cooking_method } },
      }),
    })),
  })),
});

test.each([
  [
    'at the end of its part, when something else is cooked later',
    cooks([0, 'a', 0, 0], [0, 0, 0, 'b']),
    [F, F, F, T, F, F, T, T],
  ],
  ['only at the end, when nothing else is cooked', cooks([0, 'a', 0], [0, 0]), [F, F, F, F, T]],
  ['before another method, not before the same', cooks(['a', 'a', 'b', 0]), [F, T, F, T]],
])('a cook without a last step ends %s', (_, document, expected) => {
  expect(endsOf(document)).toEqual(expected);
});

test.each([
  undefined,
  null,
  'a text',
  [],
  {},
  { name: ' ', 'torvel:instructions': 7 },
  { 'torvel:instructions': [null, {}] },
])('of %j there is a recipe without steps', (document) => {
  const recipe = readRecipe(document);
  expect(recipe).toMatchObject({ name: 'Untitled recipe', image: [], 'torvel:ingredients': [] });
  expect(flattenSteps(recipe)).toEqual([]);
});

test('what a writer put in another form is read, and the document stays as it came', () => {
  const document = {
    name: 'Soup',
    keywords: 'hot, , quick',
    recipeCategory: 'Lunch',
    recipeYield: [4, '4 servings'],
    image: { '@type': 'ImageObject', url: 'https://example.com/soup.jpg' },
    'torvel:tips': 'Stir.',
    'torvel:ai': { tips: null },
    'torvel:ingredients': [{ id: 'ing_1', item: 'water', amount: 0.5, unit: null }, 'salt', 4],
    'torvel:instructions': {
      section: 'All',
      steps: [
        'Boil.',
        { text: ['Wait.', 'Stir.'], timer_minutes: '1.5', ingredient_ids: 'ing_1', ai: 'no record' },
      ],
    },
  };
  const copy = structuredClone(document);
  expect(readRecipe(document)).toMatchObject({
    keywords: ['hot', 'quick'],
    recipeCategory: ['Lunch'],
    recipeYield: '4\n4 servings',
    image: ['https://example.com/soup.jpg'],
    'torvel:tips': ['Stir.'],
    'torvel:ai': {},
    'torvel:ingredients': [
      { id: 'ing_1', item: 'water', amount: '0.5' },
      { id: 'salt', item: 'salt' },
    ],
  });
  expect(stepsOf(document)).toMatchObject([
    { step_number: 1, section: 'All', text: 'Boil.', tips: [] },
    { step_number: 2, text: 'Wait.\nStir.', timer_minutes: 1.5, ingredient_ids: ['ing_1'] },
  ]);
  expect(document).toEqual(copy);
  expect(readRecipe(readRecipe(document))).toBe(readRecipe(document));
});

test('steps that are counted anew in each section count on, and so do the steps that they name', () => {
  const start = (step_number: number, final_step: number) => ({
    step_number,
    appliance_instruction: { instruction_type: 'START_COOK', parameters: { final_step } },
  });
  const document = {
    'torvel:instructions': [
      { section: 'A', steps: [{ step_number: 1 }, start(2, 3), { step_number: 3 }] },
      { section: 'B', steps: [start(1, 2), { step_number: 2 }] },
    ],
  };
  expect(
    stepsOf(document).map((step) => [step.step_number, step.appliance_instruction?.parameters?.final_step]),
  ).toEqual([
    [1, undefined],
    [2, 3],
    [3, undefined],
    [4, 5],
    [5, undefined],
  ]);
});

test('only minutes give a step a timer', () => {
  const minutes = [1.5, 0, undefined, -3];
  const recipe = readRecipe({
    'torvel:instructions': [{ steps: minutes.map((timer_minutes) => ({ name: 'Rest', timer_minutes })) }],
  });
  expect(createTimers(recipe)).toEqual({
    'timer-step-1': {
      id: 'timer-step-1',
      stepNumber: 1,
      durationSeconds: 90,
      remainingSeconds: 90,
      status: 'idle',
      label: 'Rest',
    },
  });
});

test('a recipe is the same one whatever its capitals and blanks', () => {
  const keys = ['Beef  Stew', 'beef stew'].map((name) => getRecipeKey(readRecipe({ name })));
  expect(keys).toEqual(['beef_stew', 'beef_stew']);
});
