/*
 * Pins down how loosely structured recipe documents are read and what is derived from them. Each
 * test passes plain objects through `normalizeRecipe`, and the tests about steps then flatten the
 * result into one list that is numbered across sections. That list feeds the check of where a cook
 * ends, while the timers and the key come from the normalized recipe.
 */
import { expect, test } from 'vitest';
import { normalizeRecipe } from './normalizeRecipe';
import { shouldEndCookingSession } from './sessionEnd';
import { createTimers, flattenSteps, getRecipeKey } from './steps';

const stepsOf = (document: unknown) => flattenSteps(normalizeRecipe(document));

/** For each step, whether the appliance's cook ends when the user leaves the step. */
const endsOf = (document: unknown) => {
  const steps = stepsOf(document);
  // The last step has no next one, so `undefined` is passed and its result is true in each row
  // below.
  return steps.map((step, index) => shouldEndCookingSession(step, steps[index + 1], steps));
};

const F = false;
const T = true;

/**
 * Creates a recipe document with these sections. Each item is a step: the cooking method that the step starts, or 0 if
 * it starts none.
 */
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

// In the first row, 'a' starts at step 2 and ends at step 4, because step 5 is in another section
// and step 8 starts 'b'. Step 7 is true as well: the search for the running cook looks only at
// starts and `cooking_session_end`, so it still finds 'a', which differs from the 'b' that
// follows.
test.each([
  [
    'at the end of its section if something else is cooked later',
    cooks([0, 'a', 0, 0], [0, 0, 0, 'b']),
    [F, F, F, T, F, F, T, T],
  ],
  ['only at the end of the recipe if nothing else is cooked', cooks([0, 'a', 0], [0, 0]), [F, F, F, F, T]],
  ['before another method, but not before the same one', cooks(['a', 'a', 'b', 0]), [F, T, F, T]],
])('a cook without a final_step ends %s', (_, document, expected) => {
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
])('%j is read as a recipe without steps', (document) => {
  const recipe = normalizeRecipe(document);
  expect(recipe).toMatchObject({ name: 'Untitled recipe', image: [], 'torvel:ingredients': [] });
  expect(flattenSteps(recipe)).toEqual([]);
});

test('values in other forms are read, and the document isn’t changed', () => {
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
  // Taken before the first read, so that the comparison at the end notices a change made in place.
  const copy = structuredClone(document);
  // An ingredient given as text uses that text as its id, while the bare number 4 is dropped:
  // `toMatchObject` still compares the lengths of arrays.
  expect(normalizeRecipe(document)).toMatchObject({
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
  // The same object has to come back, not just an equal one, because selectors normalize at each
  // read and compare results by reference.
  expect(normalizeRecipe(normalizeRecipe(document))).toBe(normalizeRecipe(document));
});

test('steps and references to steps are renumbered if each section restarts at 1', () => {
  // `final_step` is given in the section's own numbering. Section A has three steps, so in section
  // B the start at 1 with final step 2 becomes step 4 with final step 5.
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

test('a step has a timer only if its number of minutes is positive', () => {
  // 1.5 minutes become 90 seconds. The other three steps must leave no entry at all, not one of
  // zero length.
  const minutes = [1.5, 0, undefined, -3];
  const recipe = normalizeRecipe({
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

test('the key of a recipe ignores capital letters and extra spaces', () => {
  const keys = ['Beef  Stew', 'beef stew'].map((name) => getRecipeKey(normalizeRecipe({ name })));
  expect(keys).toEqual(['beef_stew', 'beef_stew']);
});
