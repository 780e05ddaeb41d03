import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from './cookerCodes';
import { deviceHasError, deviceIsRunning, deviceIsStop, getCookingSecondsLeft } from './cookerStatus';

test.each([
  ['a request to release the pressure', { operatingError: 0, operatingWarning: 7 }, false, false],
  ['a missing lid', { operatingError: 0, operatingWarning: 3 }, true, true],
  ['an error', { operatingError: 4, operatingWarning: 0 }, true, false],
  ['no word about errors', { operatingError: undefined, operatingWarning: 0 }, true, false],
])('%s on standby: error %s', (_, trouble, hasError, isRunning) => {
  expect(deviceHasError(trouble)).toBe(hasError);
  expect(deviceIsRunning({ operatingState: State.STANDBY, ...trouble })).toBe(isRunning);
});

test('a cook that was stopped can go on, one on standby has ended', () => {
  expect([State.STOP, State.SLEEP, State.STANDBY].map(deviceIsStop)).toEqual([false, true, true]);
});

const halfDone = { cooking_time: 3600, state_elapsed_time: 2400, state_remaining_time: 1200 };
test.each([
  ['cooks', { operating_state: State.COOKING }, 1190],
  ['was stopped while it cooked', { operating_state: State.STOP }, 1200],
  ['was stopped after somebody had added time', { operating_state: State.STOP, cooking_time: 1500 }, 1200],
  ['was stopped while it got hot', { operating_state: State.STOP, state_elapsed_time: 60 }, undefined],
  ['gets hot', { operating_state: State.BUILD_PRESSURE }, undefined],
])('what is left of the cooking time of a pot that %s', (_, state, left) => {
  expect(getCookingSecondsLeft({ ...halfDone, ...state, heardAt: 5000 }, 15_000)).toBe(left);
});
