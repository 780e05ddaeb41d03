import { expect, test } from 'vitest';
import { pressureCook, readProbe, sear, startProbe } from '../../../../../simulator/content/cookbook/orders';
import { sketchRecipe } from '../testing';
import { endsCook, markProgress } from './progress';

const read = (marks: string) => [...marks].map((mark) => mark === 'x');

test.each([
  ['the step', 'x...', { completeCurrentStep: true }, 'xx..'],
  ['a jump on', 'x...', { index: 3, completeOlderSteps: true, voidNewerSteps: true }, 'xxx.'],
  ['a jump back', 'xxx.', { completeOlderSteps: true, voidNewerSteps: true }, 'x...'],
  [
    'the rest of a section',
    '....',
    { index: 2, completeOlderSteps: true, completeCurrentStep: true },
    'xxx.',
  ],
  [
    'the card of the cooker’s stage',
    'x...',
    { completeCurrentStep: true, isMagicStackButtonPress: true },
    'x...',
  ],
])('what is done after a mark: %s', (_, before, mark, after) => {
  expect(markProgress(read(before), { recipeId: 'stew', index: 1, ...mark })).toEqual(read(after));
});

const { steps: recipeSteps } = sketchRecipe('stew', [
  [[], [sear(5)]],
  [[], [pressureCook(30, 'quick')], []],
  [[readProbe, startProbe]],
  [[], []],
]);

test.each<[string, number, object, boolean]>([
  ['a step amid its section', 3, {}, false],
  ['the last of a section', 4, {}, true],
  ['the last of the recipe', 7, {}, false],
  ['the last of a section, whose cook has just begun', 1, { keeps: 'cook' }, false],
  ['the step after that', 2, {}, true],
  ['the step after that, which starts the next cook', 2, { keeps: 'cook' }, false],
  ['the step after a probe’s start at the end of a section', 6, {}, true],
  ['a jump', 3, { completeOlderSteps: true }, true],
  ['the card of the cooker’s stage', 3, { isMagicStackButtonPress: true }, true],
])('whether the appliance stops with a mark: %s', (_, index, mark, isStopped) => {
  expect(endsCook({ recipeSteps }, { recipeId: 'stew', index, ...mark })).toBe(isStopped);
});
