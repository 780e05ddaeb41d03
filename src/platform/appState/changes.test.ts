import { expect, test } from 'vitest';
import { createAppStateTracker } from './changes';
import type { AppState } from './types';

/** Each report is a state and the second it comes in; "dialog" is a move to the background behind a dialog. */
type Report = [AppState | 'dialog', number];

function changes(initial: AppState, reports: Report[]) {
  const track = createAppStateTracker(initial);
  return reports.map(([state, second]) => {
    const isDialog = state === 'dialog';
    return track({ state: isDialog ? 'background' : state, isDialog, now: second * 1000 });
  });
}

test.each<[string, AppState, Report[], ReturnType<typeof changes>]>([
  [
    'a trip to another app',
    'active',
    [
      ['inactive', 0],
      ['background', 1],
      ['active', 9],
    ],
    ['inactive', 'background', 'activeFromBackground'],
  ],
  [
    'a short interruption, reported twice',
    'active',
    [
      ['inactive', 0],
      ['inactive', 1],
      ['active', 2],
    ],
    ['inactive', undefined, 'activeFromInactive'],
  ],
  [
    'the first report after the start',
    'unknown',
    [
      ['active', 0],
      ['background', 1],
    ],
    [undefined, 'background'],
  ],
  [
    'a permission dialog',
    'active',
    [
      ['dialog', 0],
      ['active', 59],
      ['background', 60],
    ],
    [undefined, undefined, 'background'],
  ],
  [
    'a dialog from which the person went elsewhere',
    'active',
    [
      ['dialog', 0],
      ['active', 60],
      ['active', 61],
    ],
    [undefined, 'activeFromBackground', undefined],
  ],
  [
    'the same on a phone that comes back in two steps',
    'active',
    [
      ['dialog', 0],
      ['inactive', 600],
      ['active', 601],
    ],
    [undefined, 'inactive', 'activeFromBackground'],
  ],
])('%s', (_name, initial, reports, expected) => {
  expect(changes(initial, reports)).toEqual(expected);
});
