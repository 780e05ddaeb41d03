/*
 * Checks how a cooker's codes and timers are read as errors, running cooks and remaining time.
 */
import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from './cookerCodes';
import { deviceHasError, deviceIsRunning, deviceIsStop, getCookingSecondsLeft } from './cookerStatus';

// Standby isn't a running state, so only a warning can make the cooker count as running here.
// Warning 7 is ignored, but warning 3 isn't.
test.each([
  ['a request to release the pressure', { operatingError: 0, operatingWarning: 7 }, false, false],
  ['a missing lid', { operatingError: 0, operatingWarning: 3 }, true, true],
  ['an error', { operatingError: 4, operatingWarning: 0 }, true, false],
  ['a missing error code', { operatingError: undefined, operatingWarning: 0 }, true, false],
])('%s counts as an error: %s (cooker on standby)', (_, trouble, hasError, isRunning) => {
  expect(deviceHasError(trouble)).toBe(hasError);
  expect(deviceIsRunning({ operatingState: State.STANDBY, ...trouble })).toBe(isRunning);
});

test('a stopped cook can continue, a cook on standby has ended', () => {
  expect([State.STOP, State.SLEEP, State.STANDBY].map(deviceIsStop)).toEqual([false, true, true]);
});

const halfDone = { cooking_time: 3600, state_elapsed_time: 2400, state_remaining_time: 1200 };
// The report is 10 seconds old, so a cooking timer falls from 1200 to 1190, while a stopped one
// stays at 1200. After 60 elapsed seconds, the limit is 60 + 1200 + 5 = 1265. The set time of 3600
// exceeds it, so that cooker wasn't cooking yet.
test.each([
  ['cooks', { operating_state: State.COOKING }, 1190],
  ['was stopped while cooking', { operating_state: State.STOP }, 1200],
  ['was stopped after the user had added time', { operating_state: State.STOP, cooking_time: 1500 }, 1200],
  ['was stopped while heating up', { operating_state: State.STOP, state_elapsed_time: 60 }, undefined],
  ['is heating up', { operating_state: State.BUILD_PRESSURE }, undefined],
])('remaining cooking time of a cooker that %s', (_, state, left) => {
  expect(getCookingSecondsLeft({ ...halfDone, ...state, heardAt: 5000 }, 15_000)).toBe(left);
});
