/*
 * Checks how the position of a cook among its alert rules becomes a list of step statuses.
 */
import { expect, test } from 'vitest';
import { steakAlertRules } from '@/cooking/thermometer/testing';
import { getStepStatuses } from './useThermometerOverview';

// Each result has four entries: placing the food, the steps for removing and resting, and the end.
// The closing rule gets no entry. An unknown rule leaves both steps in the future.
test.each([
  [
    'hasn’t been put on the heat yet',
    { stateNotificationId: 'remove', isStart: true },
    ['current', 'future', 'future', 'future'],
  ],
  ['is heating up', { stateNotificationId: 'remove' }, ['past', 'current', 'future', 'future']],
  ['rests', { stateNotificationId: 'rest' }, ['past', 'past', 'current', 'future']],
  ['is done', { stateNotificationId: 'rest', isFinished: true }, ['past', 'past', 'past', 'current']],
  [
    'is about to close',
    { stateNotificationId: 'closing', isFinished: true },
    ['past', 'past', 'past', 'current'],
  ],
  ['is at an unknown step', { stateNotificationId: 'other' }, ['past', 'future', 'future', 'future']],
])('the steps of a cook that %s', (_, cook, expected) => {
  expect(getStepStatuses({ cookingStateNotifications: Object.values(steakAlertRules), ...cook })).toEqual(
    expected,
  );
});
