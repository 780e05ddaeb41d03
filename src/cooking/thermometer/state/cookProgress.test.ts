import { expect, test } from 'vitest';
import { rules } from '@/cooking/thermometer/testing';
import { type CookProgressFacts, getCookProgress, getSteps, getStepWidths } from './cookProgress';

const { remove, rest, closing } = rules;
const step = (gte: number, notification_category: number) => ({
  notification_id: String(gte),
  notification_category,
  condition: { internal_temp: { gte } },
});

test.each([
  [[remove, rest, closing], 40, [95, 1]],
  [[remove, rest, closing], undefined, [1, 1]],
  [[{ ...remove, timer: 0 }, rest, closing], 40, [95, 1]],
  [[step(100, 1), step(90, 0), step(95, 4)], 40, [60, 1, 5]],
  [[step(100, 1)], 40, [1]],
  [[closing], 40, [1]],
  [[], 40, [1]],
])('the widths of %j from %s °F', (cookingRules, initialTemp, expected) => {
  expect(getStepWidths(getSteps(cookingRules), initialTemp)).toEqual(expected);
});

test.each<[string, Partial<CookProgressFacts>, number, number]>([
  ['warms up', {}, 0, 84.2],
  ['is hotter than asked for', { measuredTemp: 150 }, 0, 100],
  ['has cooled down', { measuredTemp: 30 }, 0, 0],
  ['has no reading', { measuredTemp: undefined }, 0, 0],
  ['waits for the heat', { isStart: true }, 0, 0],
  [
    'waits to be taken off',
    { stateNotificationId: 'rest', triggeredNotificationId: 'remove', isTriggeredNotification: true },
    1,
    0,
  ],
  [
    'waits for what nobody remembers',
    { stateNotificationId: 'rest', triggeredNotificationId: undefined, isTriggeredNotification: true },
    1,
    0,
  ],
  ['rests', { stateNotificationId: 'rest', notificationTimer: 600, timerInSeconds: 150 }, 1, 75],
  [
    'has rested too long',
    { stateNotificationId: 'rest', notificationTimer: 600, timerInSeconds: -30 },
    1,
    100,
  ],
  ['rests without a clock', { stateNotificationId: 'rest', notificationTimer: 600 }, 1, 0],
  ['is finished', { isFinished: true }, 2, 100],
  ['is at a rule that it does not have', { stateNotificationId: 'other' }, 0, 84.2],
])('how far a cook is that %s', (_, changes, index, progress) => {
  // A hub may give the time of a rule that has none as 0.
  const steps = getSteps(Object.values({ ...rules, remove: { ...remove, timer: 0 } }));
  const { currentIndex, currentProgress, isProbeActive } = getCookProgress(steps, {
    cookingStateNotifications: undefined,
    isTriggeredNotification: false,
    triggeredNotificationId: undefined,
    stateNotificationId: 'remove',
    measuredTemp: 120,
    internalTempGte: 135,
    timerInSeconds: undefined,
    notificationTimer: undefined,
    isStart: false,
    isFinished: false,
    isSummary: false,
    initialInternalTemp: 40,
    ...changes,
  });
  expect([currentIndex, Number(currentProgress.toFixed(1))]).toEqual([index, progress]);
  expect(isProbeActive).toBe(!changes.isFinished);
});
