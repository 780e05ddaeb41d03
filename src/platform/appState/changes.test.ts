import { expect, test } from 'vitest';
import { createAppStateTracker } from './changes';
import type { AppState } from './types';

/**
 * A reported state, and the time of the report in seconds. "dialog" stands for the state "background" while a
 * permission dialog is open.
 */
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
    'a permission dialog from which the user left the app',
    'active',
    [
      ['dialog', 0],
      ['active', 60],
      ['active', 61],
    ],
    [undefined, 'activeFromBackground', undefined],
  ],
  [
    'a permission dialog from which the user left the app, on a phone that returns in two steps',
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
