import { expect, test } from 'vitest';
import { getCookStep } from './cookStepCard';

type Facts = Parameters<typeof getCookStep>[0];

const facts: Facts = {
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

test.each<[string, Partial<Facts>, ReturnType<typeof getCookStep>]>([
  ['toast has only buttons', { cook: { isToast: true, isActiveStep: true } }, { variant: 'preview' }],
  [
    'a step waits for somebody',
    { cook: { isToast: false, isActiveStep: true } },
    { variant: 'active', cookStep: 'Flip Food', caption: 'Turn it over.', ...waiting },
  ],
  [
    'the next one is named',
    {},
    { variant: 'preview', header: 'Up Next', cookStep: 'Cook Complete in ~5 mins', ...waiting },
  ],
  ['nothing comes while the cook is held up', { isRunning: false }, undefined],
  ['nothing comes', { upNextCopy: undefined }, undefined],
])('%s', (_, changes, expected) => {
  expect(getCookStep({ ...facts, ...changes })).toEqual(expected);
});
