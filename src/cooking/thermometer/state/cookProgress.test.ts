/*
 * Pins down the numbers behind a cook's progress display: the relative widths of its steps, the
 * current step, and how far that step has come. Rules pass through `getAlertSteps` first, because
 * widths and positions count just the rules that raise an alert. The second table starts from one
 * heating cook and changes a few facts per row, so each row shows which fact takes precedence.
 */
import { expect, test } from 'vitest';
import { steakAlertRules } from '@/cooking/thermometer/testing';
import { type CookProgressInput, getAlertSteps, getCookProgress, getStepWidths } from './cookProgress';

const { remove, rest, closing } = steakAlertRules;
const step = (gte: number, notification_category: number) => ({
  notification_id: String(gte),
  notification_category,
  condition: { internal_temp: { gte } },
});

// A width is the rise since the last temperature reached, and at least 1. From 40, targets of 100,
// 90 and 95 give 60, then 1 for the drop, then 95 - 90 = 5. Category 0 still counts as a step.
// Without a removal rule, widths stay at 1, so a lone target of 100 doesn't give 60.
test.each([
  [[remove, rest, closing], 40, [95, 1]],
  [[remove, rest, closing], undefined, [1, 1]],
  [[{ ...remove, timer: 0 }, rest, closing], 40, [95, 1]],
  [[step(100, 1), step(90, 0), step(95, 4)], 40, [60, 1, 5]],
  [[step(100, 1)], 40, [1]],
  [[closing], 40, [1]],
  [[], 40, [1]],
])('widths of the steps for %j, starting at %s °F', (cookingRules, initialTemp, expected) => {
  expect(getStepWidths(getAlertSteps(cookingRules), initialTemp)).toEqual(expected);
});

// Heating gives (120 - 40) / (135 - 40) = 84.2 %. Resting gives (600 - 150) / 600 = 75 %, and an
// overrun of 30 s stays at 100 %.
test.each<[string, Partial<CookProgressInput>, number, number]>([
  ['is heating up', {}, 0, 84.2],
  ['is hotter than its target', { measuredTemp: 150 }, 0, 100],
  ['has cooled down', { measuredTemp: 30 }, 0, 0],
  ['has no temperature reading', { measuredTemp: undefined }, 0, 0],
  ['hasn’t been put on the heat yet', { isStart: true }, 0, 0],
  [
    'waits for the food to come off the heat',
    { stateNotificationId: 'rest', triggeredNotificationId: 'remove', isTriggeredNotification: true },
    1,
    0,
  ],
  [
    'waits at an unknown alert',
    { stateNotificationId: 'rest', triggeredNotificationId: undefined, isTriggeredNotification: true },
    1,
    0,
  ],
  ['rests', { stateNotificationId: 'rest', notificationTimer: 600, timerInSeconds: 150 }, 1, 75],
  [
    'has rested longer than planned',
    { stateNotificationId: 'rest', notificationTimer: 600, timerInSeconds: -30 },
    1,
    100,
  ],
  ['rests without a timer', { stateNotificationId: 'rest', notificationTimer: 600 }, 1, 0],
  ['is finished', { isFinished: true }, 2, 100],
  ['is at an alert rule that it doesn’t have', { stateNotificationId: 'other' }, 0, 84.2],
])('progress of a cook that %s', (_, changes, index, progress) => {
  // Hubs may report a time of 0 for rules without a time.
  const steps = getAlertSteps(Object.values({ ...steakAlertRules, remove: { ...remove, timer: 0 } }));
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
