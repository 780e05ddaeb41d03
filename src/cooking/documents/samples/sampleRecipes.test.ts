/*
 * Runs the sample recipes through the real normalizing, step and session code, and so checks the
 * samples and that code against each other. Recipes are picked by their place in sampleRecipes,
 * and steps by their place in the flattened list, so a new order or an added step changes the
 * expected values. Two tests look at the steps alone; the last one builds a session for each
 * recipe and asks the selectors.
 */
import { expect, test } from 'vitest';
import { normalizeRecipe } from '@/state/guidedCookingV2/normalizeRecipe';
import * as selectors from '@/state/guidedCookingV2/selectors';
import { createGuidedCookingV2Session } from '@/state/guidedCookingV2/session';
import { shouldEndCookingSession } from '@/state/guidedCookingV2/sessionEnd';
import { flattenSteps } from '@/state/guidedCookingV2/steps';
import type { RootState } from '@/state/slices';
import { findCookingSessionEndStep, getActiveCookingMethod } from '@/state/unused/documentSelectors';
import { sampleRecipes } from './sampleRecipes';

/**
 * The index is the place in sampleRecipes: 0 is the salmon, 1 the beef, 2 the chicken. Flattening
 * drops the sections, so step n stands at n - 1.
 */
const stepsOf = (index: number) => flattenSteps(normalizeRecipe(sampleRecipes[index]));

/**
 * One letter each keeps a row of the table below readable as one column per step.
 */
const F = false;
const T = true;

// The first entry of a row stands for step 1. In the oven's row the first T is the fourth entry,
// which fits final_step 4 of the roast. The cooker's row turns back to F at step 9, where the slow
// cooking starts, and to T at its final_step 10.
test.each([
  ['the oven', 0, [F, F, F, T, T, T, T]],
  ['the cooker', 1, [F, F, F, F, F, T, T, T, F, T, T]],
  ['a probe', 2, [F, F, F, F, F, F, F, F, T, T, T]],
])('the cooks in the recipe for %s end after the right steps', (_, index, expected) => {
  const steps = stepsOf(index);
  // The last step has no successor, so undefined is passed as the next step there, and T is
  // expected for it in each row.
  const ends = steps.map((step, place) => shouldEndCookingSession(step, steps[place + 1], steps));
  expect(ends).toEqual(expected);
});

test('the timer of the salmon’s step lasts until the potatoes are done', () => {
  // Skips steps 1 and 2, which leaves the roast (step 3) and the salting of the salmon (step 4).
  const [, , roast, salmon] = stepsOf(0);
  const roastMinutes = roast?.appliance_instruction?.parameters?.duration_minutes;
  // Without a duration the limit is infinite, so the test fails instead of passing unnoticed. Now
  // it compares 25 with 25.
  expect(salmon?.timer_minutes).toBeGreaterThanOrEqual(roastMinutes ?? Number.POSITIVE_INFINITY);
});

test('the cook that a step belongs to and the last step of that cook are found', () => {
  const steps = stepsOf(1);
  // These are step numbers, counted from 1. Step 1 comes before the first cook, step 6 is still
  // part of the searing, step 8 lies between the two cooks, and step 9 starts the second.
  expect([1, 6, 8, 9].map((step) => getActiveCookingMethod(step, steps))).toEqual([
    undefined,
    'METHOD_SEAR_SAUTE',
    undefined,
    'METHOD_SLOW_COOK',
  ]);
  // A step outside a cook is its own end, as step 1 shows. Step 3 belongs to the searing, which
  // ends at 6, and step 9 to the slow cooking, which ends at 10.
  expect([1, 3, 9].map((step) => findCookingSessionEndStep(step, undefined, steps))).toEqual([1, 6, 10]);
});

test('there is a sample for the oven, one for the cooker and one for a probe alone', () => {
  // Just the guided cooking slice is filled, hence the cast, so the selectors used here must get
  // by without the rest of the state. View index 1 shows step 2.
  const states = sampleRecipes.map(
    (recipe) =>
      ({
        GuidedCookingV2: { session: createGuidedCookingV2Session(recipe), currentViewIndex: 1 },
      }) as RootState,
  );
  // The chicken has only probe instructions and no appliance instruction, so its list is empty.
  expect(states.map(selectors.selectSupportedCategories)).toEqual([['4'], ['2'], []]);
  expect(states.map(selectors.selectIsTV12OnlyRecipe)).toEqual([false, false, true]);
  expect(states.map(selectors.selectTotalSteps)).toEqual([7, 11, 11]);
  // Step 2 of the salmon lights up the middle rack. Step 2 of the other recipes names no rack.
  expect(states.map(selectors.selectViewedStepRackPositionForLED)).toEqual(['middle', undefined, undefined]);
});
