import { expect, onTestFinished, test, vi } from 'vitest';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { formatProbeTemperature, formatTemperature } from './formatTemperature';
import { i18n } from './i18n';

const { FAHRENHEIT, CELSIUS } = TEMP_UNIT;

test.each([
  [{ temp: 164.6, tempUnit: FAHRENHEIT }, '165°F', '165\u00a0°F'],
  [{ temp: 165, tempUnit: CELSIUS, decimalPlaces: 1 }, '73.9°C', '73,9\u00a0°C'],
  [{ temp: 31.9, tempUnit: CELSIUS, shouldShowUnit: false }, '0', '0'],
  [{ temp: 165, tempUnit: CELSIUS, roundBy: 5 }, '75°C', '75\u00a0°C'],
  [{ temp: 9, tempUnit: CELSIUS, isDifference: true }, '5°C', '5\u00a0°C'],
  [{ temp: 152, tempUnit: FAHRENHEIT, decimalPlaces: 1, shouldShowUnit: false }, '152.0', '152,0'],
])('%j reads %s, and %s in French', (temperature, english, french) => {
  expect(formatTemperature(temperature)).toBe(english);
  const language = vi.spyOn(i18n, 'language', 'get').mockReturnValue('fr-CA');
  onTestFinished(() => language.mockRestore());
  expect(formatTemperature(temperature)).toBe(french);
});

test.each([
  [135.4, 203, FAHRENHEIT, '135/203°F'],
  [135, 203, CELSIUS, '57/95°C'],
  [undefined, 203, FAHRENHEIT, '--/203°F'],
  [135, undefined, undefined, '135°F'],
])('a probe at %s °F with the target %s °F reads %s', (firstTemp, secondTemp, tempUnit, text) => {
  expect(formatProbeTemperature({ firstTemp, secondTemp, tempUnit })).toBe(text);
});
