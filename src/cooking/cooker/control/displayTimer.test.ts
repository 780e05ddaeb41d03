/*
 * Checks the timer's text for one report per situation, with the default percent format and a
 * fixed current time.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from '@/base/catalogue/cookerCodes';
import { getDisplayTimer } from './displayTimer';

// Reports are 30 s old unless a row sets its own `time_stamp`: keeping warm counts up (120 + 30 =
// 150 s), cooking counts down (90 - 30 = 60 s) and stops at zero, and a stopped cook stays at 90
// s.
test.each([
  ['keeps food warm', { operating_state: State.KEEP_WARM, state_elapsed_time: 120 }, '00:02:30'],
  [
    'keeps food warm, in a report without a timestamp',
    { operating_state: State.KEEP_WARM, state_elapsed_time: 120, time_stamp: undefined },
    '00:02:00',
  ],
  ['has preheated', { operating_state: State.PREHEAT_DONE }, '100%'],
  ['releases pressure naturally', { operating_state: State.RELEASE_PRESSURE, pres_release: 2 }, 'Ongoing'],
  ['is opening its valve', { operating_state: State.RELEASE_PRESSURE, time_stamp: 996 }, '00:00:06'],
  ['releases', { operating_state: State.RELEASE_PRESSURE, state_elapsed_time: 11 }, '0%'],
  ['builds up pressure', { operating_state: State.BUILD_PRESSURE, state_progress_percent: 45 }, '45%'],
  ['cooks', { operating_state: State.COOKING, state_remaining_time: 90 }, '00:01:00'],
  ['was stopped', { operating_state: State.STOP, state_remaining_time: 90 }, '00:01:30'],
  ['should have ended by now', { operating_state: State.COOKING, state_remaining_time: 10 }, '00:00:00'],
])('timer text of a cooker that %s', (_, state, text) => {
  // `now` is in ms and `time_stamp` in seconds: 1000.9 - 970 counts as 30 whole seconds.
  expect(getDisplayTimer({ time_stamp: 970, ...state }, 1_000_900)).toBe(text);
});
