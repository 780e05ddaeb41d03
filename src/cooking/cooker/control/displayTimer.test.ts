import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { getDisplayTimer } from './displayTimer';

test.each([
  [
    'counts up while it keeps warm',
    { operating_state: State.KEEP_WARM, state_elapsed_time: 120 },
    '00:02:30',
  ],
  [
    'keeps warm and knows no time',
    { operating_state: State.KEEP_WARM, state_elapsed_time: 120, time_stamp: undefined },
    '00:02:00',
  ],
  ['has preheated', { operating_state: State.PREHEAT_DONE }, '100%'],
  ['releases by itself', { operating_state: State.RELEASE_PRESSURE, pres_release: 2 }, 'Ongoing'],
  ['opens its valve', { operating_state: State.RELEASE_PRESSURE, time_stamp: 996 }, '00:00:06'],
  ['releases', { operating_state: State.RELEASE_PRESSURE, state_elapsed_time: 11 }, '0%'],
  ['builds pressure', { operating_state: State.BUILD_PRESSURE, state_progress_percent: 45 }, '45%'],
  ['cooks', { operating_state: State.COOKING, state_remaining_time: 90 }, '00:01:00'],
  ['was stopped', { operating_state: State.STOP, state_remaining_time: 90 }, '00:01:30'],
  ['should have ended', { operating_state: State.COOKING, state_remaining_time: 10 }, '00:00:00'],
])('a cooker that %s shows its time', (_, state, text) => {
  expect(getDisplayTimer({ time_stamp: 970, ...state }, 1_000_900)).toBe(text);
});
