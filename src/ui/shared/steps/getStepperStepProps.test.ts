import { expect, test } from 'vitest';
import { type CurrentStepState, getStepperStepProps } from './getStepperStepProps';

test.each<[CurrentStepState, string[]]>([
  ['current', ['completed checkMark', 'current 2', 'upcoming 3']],
  ['error', ['completed checkMark', 'error closeX', 'upcoming 3']],
  ['completed', ['current checkMark', 'current checkMark', 'current checkMark']],
])('the second of three steps is %s', (currentStepState, expected) => {
  const steps = [0, 1, 2].map((index) => getStepperStepProps({ index, currentStep: 2, currentStepState }));
  expect(
    steps.map(({ stepState, iconName, stepNumber }) => `${stepState} ${iconName ?? stepNumber}`),
  ).toEqual(expected);
});
