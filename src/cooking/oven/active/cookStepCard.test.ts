/*
 * Checks which card, if any, accompanies a running cook. The rows change single fields of one
 * complete input, which by itself leads to the preview of the next step.
 */
import { expect, test } from 'vitest';
import { getCookStepCardProps } from './cookStepCard';

/**
 * Taken from the function's parameter because the module doesn't export the type.
 */
type Input = Parameters<typeof getCookStepCardProps>[0];

/**
 * The `state_reason` is the one for an open door, hence `isPaused: true` in the expected time
 * props.
 */
const input: Input = {
  cook: { isToast: false, isActiveStep: false },
  process: { timestamp: 5, cookingSessions: [{ state_reason: 25 }] },
  isRunning: true,
  activeStepTitle: 'Flip Food',
  activeStepDescription: 'Turn it over.',
  activeStepRemainingTime: 40,
  upNextCopy: 'Cook Complete',
  estimatedTime: 'in ~5 mins',
  upNext: 'Up Next',
};
const waiting = {
  maxIdleTime: 60,
  timeProps: { remainingTime: 40, processTimestamp: 5, isPaused: true },
};

// Toast wins even over an active step. Only the preview depends on `isRunning` and `upNextCopy`.
test.each<[string, Partial<Input>, ReturnType<typeof getCookStepCardProps>]>([
  ['toast has only buttons', { cook: { isToast: true, isActiveStep: true } }, { variant: 'preview' }],
  [
    'a step waits for the user',
    { cook: { isToast: false, isActiveStep: true } },
    { variant: 'active', cookStep: 'Flip Food', caption: 'Turn it over.', ...waiting },
  ],
  [
    'the next step is named',
    {},
    { variant: 'preview', header: 'Up Next', cookStep: 'Cook Complete in ~5 mins', ...waiting },
  ],
  ['no card while the cook is paused', { isRunning: false }, undefined],
  ['no card if no step follows', { upNextCopy: undefined }, undefined],
])('card for the current or next step: %s', (_, changes, expected) => {
  expect(getCookStepCardProps({ ...input, ...changes })).toEqual(expected);
});
