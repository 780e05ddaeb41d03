/*
 * Replays app states with invented times, and checks whether a tap at a given time counts as one
 * that brought the app back from the background.
 */
import { expect, test } from 'vitest';
import { createBackgroundTracker } from './backgroundTracker';

// Each row holds a description, the state changes with their times in ms, the time of the tap and
// the expected answer. Example: left at 1000 and back at 4900 is 3900 away, and the tap at 5000
// comes only 100 after the return, so the answer is true. With the return at 3000, the tap comes
// 2000 later, which is too late.
test.each([
  ['the open app', [], 5000, false],
  ['the open app, which Android briefly reports as in the background', [[4950, 'background']], 5000, false],
  [
    'the open app, which Android has briefly reported as in the background',
    [
      [4900, 'background'],
      [4990, 'active'],
    ],
    5000,
    false,
  ],
  ['the open app under the notification centre', [[1000, 'inactive']], 5000, false],
  ['an app in the background', [[1000, 'background']], 5000, true],
  [
    'an app in the background, reported after its return',
    [
      [1000, 'background'],
      [4900, 'active'],
    ],
    5000,
    true,
  ],
  [
    'an app that returned to the foreground earlier',
    [
      [1000, 'background'],
      [3000, 'active'],
    ],
    5000,
    false,
  ],
] as const)('a tap on a notification over %s', (_where, changes, pressedAt, wasInBackground) => {
  const tracker = createBackgroundTracker();
  for (const [time, state] of changes) tracker.change(state, time);
  expect(tracker.wasInBackground(pressedAt)).toBe(wasInBackground);
});
