/*
 * Checks that a clock difference of one hour raises the warning only when the response came back
 * quickly. `timeDiff` is the same in each case, so the wait alone decides: two hours either way
 * exceeds the five minutes allowed.
 */
import { expect, test } from 'vitest';
import { startTestStore } from '@/testing/testStore';
import type { HttpResponse } from './http';
import { checkTimeDrift } from './timeDrift';

const HOUR = 3_600_000;

test.each([
  ['arrives at once', 100, true],
  ['arrives after the phone was asleep', 2 * HOUR, false],
  ['arrives after the clock was set back', -2 * HOUR, false],
])('a difference of one hour between the clocks, from a response that %s', (_, waited, expected) => {
  const serverStart = Date.UTC(2026, 0, 1);
  const clientStart = serverStart + (expected ? HOUR : 0);
  const clientEnd = clientStart + waited;
  const timeData = {
    clientStart,
    clientEnd,
    serverStart,
    serverEnd: serverStart + waited / 2,
    timeDiff: HOUR,
  };
  const { getState } = startTestStore({
    families: [() => checkTimeDrift({ timeData } as HttpResponse)],
  });
  // An ignored response puts no action, so the flag may still be unset.
  expect(getState().App.hasTimeDrift ?? false).toBe(expected);
});
