/*
 * Checks which error code a probe's two fault flags give: overheating comes before a broken
 * sensor, and no fault gives undefined.
 */
import { expect, test } from 'vitest';
import { getProbeErrorCode } from './probeReadings';

test('a probe that is overheated and has a broken sensor is reported as overheated', () => {
  expect(getProbeErrorCode({ isSensorFail: true, isOverheat: true })).toBe('sa_2_1');
  expect(getProbeErrorCode({ isSensorFail: true, isOverheat: false })).toBe('sa_2_2');
  expect(getProbeErrorCode({ isSensorFail: false, isOverheat: false })).toBeUndefined();
});
