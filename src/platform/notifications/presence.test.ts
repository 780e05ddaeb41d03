import { expect, test } from 'vitest';
import { createPresence } from './presence';

test.each([
  ['the open app', [], 5000, false],
  ['the open app, which Android covers for a moment', [[4950, 'background']], 5000, false],
  [
    'the open app, reported after that moment',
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
    'a background app, reported after its return',
    [
      [1000, 'background'],
      [4900, 'active'],
    ],
    5000,
    true,
  ],
  [
    'an app that came back earlier',
    [
      [1000, 'background'],
      [3000, 'active'],
    ],
    5000,
    false,
  ],
] as const)('a tap over %s', (_where, changes, pressedAt, wasAway) => {
  const presence = createPresence();
  for (const [time, state] of changes) presence.change(state, time);
  expect(presence.wasAway(pressedAt)).toBe(wasAway);
});
