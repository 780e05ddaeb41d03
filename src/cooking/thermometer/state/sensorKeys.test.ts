/*
 * Feeds plain readings to the sensor helpers and checks which probe generation they suggest, which
 * of them pass validation and which tip counts as the source of the internal temperature.
 */
import { expect, test } from 'vitest';
import { SENSOR_FAIL_THRESHOLD as FAILED } from '@/base/catalogue/probeReadings';
import { getInternalSensorKey, getProbeVersionFromSensorData, getValidatedSensorData } from './sensorKeys';

test.each([
  [undefined, 'v1'],
  [{ tip1: undefined, tip2: undefined, tip3: undefined, tip4: undefined }, 'v1'],
  [{ tip1: 70, tip2: 71, tip3: 72, tip4: 73 }, 'v3'],
  [{ tip1: 70, tip2: 71, tip3: 72, tip4: FAILED }, 'v2'],
  [{ tip1: 70, tip2: FAILED, tip3: 72, tip4: 73 }, 'v1'],
])('the sensors %j are of generation %s', (readings, expected) => {
  expect(getProbeVersionFromSensorData(readings)).toBe(expected);
});

test('readings of broken and silent sensors are left out', () => {
  // The 0 has to stay, so a filter on truthy values would fail here.
  const readings = { tip1: FAILED, tip2: FAILED - 1, tip3: undefined, tip4: 0 };
  expect(getValidatedSensorData(readings)).toStrictEqual({ tip2: FAILED - 1, tip4: 0 });
});

test('the sensor that is closest to the internal temperature counts as its source', () => {
  // tip2 and tip3 are equally close, and the first one wins. At 122.4 both are 0.4 away, against
  // 0.5 for tip1.
  const tips = { tip1Temp: 121.9, tip2Temp: 122, tip3Temp: 122, tip4Temp: undefined };
  expect(getInternalSensorKey({ internalTemp: 122, ...tips })).toBe('tip2');
  expect(getInternalSensorKey({ internalTemp: 122.4, ...tips })).toBe('tip2');
  expect(getInternalSensorKey({ internalTemp: undefined, ...tips })).toBeUndefined();
});
