/*
 * Checks two rules of recipe progress without a store or a simulation: which steps count as done
 * after a mark or a jump, and whether the appliance stops then. The first table writes progress as
 * strings and compares whole arrays. The second applies different marks to one small recipe, whose
 * commands come from the simulator's cookbook.
 */
import { expect, test } from 'vitest';
import {
  pressureCook,
  readProbe,
  sear,
  startProbe,
} from '../../../../../simulator/content/cookbook/recipeCommands';
import { createMinimalRecipe } from '../testing';
import { endsCook, markProgress } from './progress';

/**
 * An 'x' is a finished step and any other character an open one, so 'x...' becomes [true, false,
 * false, false].
 */
const read = (marks: string) => [...marks].map((mark) => mark === 'x');

test.each([
  ['completing the current step', 'x...', { completeCurrentStep: true }, 'xx..'],
  ['jumping ahead', 'x...', { index: 3, completeOlderSteps: true, voidNewerSteps: true }, 'xxx.'],
  ['jumping back', 'xxx.', { completeOlderSteps: true, voidNewerSteps: true }, 'x...'],
  [
    'completing the rest of a section',
    '....',
    { index: 2, completeOlderSteps: true, completeCurrentStep: true },
    'xxx.',
  ],
  [
    'a press on the card of the cooker’s stage',
    'x...',
    { completeCurrentStep: true, isMagicStackButtonPress: true },
    'x...',
  ],
])('which steps are complete after %s', (_, before, mark, after) => {
  // The row is spread last, so its index replaces the default of 1.
  expect(markProgress(read(before), { recipeId: 'stew', index: 1, ...mark })).toEqual(read(after));
});

/**
 * The sections have 2, 3, 1 and 2 steps, so they start at the indexes 0, 2, 5 and 6.
 */
const { steps: recipeSteps } = createMinimalRecipe('stew', [
  [[], [sear(5)]],
  [[], [pressureCook(30, 'quick')], []],
  [[readProbe, startProbe]],
  [[], []],
]);

test.each<[string, number, object, boolean]>([
  ['a step in the middle of its section', 3, {}, false],
  ['the last step of a section', 4, {}, true],
  ['the last step of the recipe', 7, {}, false],
  ['the last step of a section whose cook has just begun', 1, { keeps: 'cook' }, false],
  ['the first step of the next section', 2, {}, true],
  ['the first step of the next section, which starts another cook', 2, { keeps: 'cook' }, false],
  ['the step that follows a probe’s start at the end of a section', 6, {}, true],
  ['a jump to another step', 3, { completeOlderSteps: true }, true],
  ['a press on the card of the cooker’s stage', 3, { isMagicStackButtonPress: true }, true],
])('whether the appliance stops after %s', (_, index, mark, isStopped) => {
  expect(endsCook({ recipeSteps }, { recipeId: 'stew', index, ...mark })).toBe(isStopped);
});
