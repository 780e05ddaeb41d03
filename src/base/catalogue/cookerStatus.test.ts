import { expect, test } from 'vitest';
import { OPERATING_STATE as State } from './cookerCodes';
import { deviceHasError, deviceIsRunning, deviceIsStop } from './cookerStatus';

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
