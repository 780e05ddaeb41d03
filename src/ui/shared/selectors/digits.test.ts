import { expect, test } from 'vitest';
import { TEMP_UNIT } from '@/base/temperatureUnit';
import { i18n } from '@/i18n/i18n';
import {
  calculateBarFillDimensions,
  getDigitsStringFromSeconds,
  getSecondsFromDigitsString,
  getTimeDigitsByPlace,
} from './digits';
import {
  createAmbientAlertsValidator,
  createRemoveFromHeatValidator,
  createRestTimeValidator,
  createTargetTempValidator,
} from './validators';

test.each([
  [0, '000'],
  [89, '001'],
  [90, '002'],
  [600, '010'],
  [3570, '100'],
  [5400, '130'],
  [36_000, '1000'],
])('%i seconds are shown as the digits %s', (seconds, digits) => {
  expect(getDigitsStringFromSeconds(seconds)).toBe(digits);
});

test.each([
  ['', 0],
  ['5', 300],
  ['130', 5400],
  ['199', 9540],
  ['1000', 36_000],
])('the digits "%s" are %i seconds', (digits, seconds) => {
  expect(getSecondsFromDigitsString(digits)).toBe(seconds);
});

test('a typed time always has an hour and two digits for the minutes', () => {
  expect([getTimeDigitsByPlace(''), getTimeDigitsByPlace('45')]).toEqual([
    ['0', '0', '0'],
    ['0', '4', '5'],
  ]);
});

test.each([
  [50, 150, 25, 50],
  [undefined, 150, 0, 75],
  [50, undefined, 25, 75],
  [150, 50, 0, 0],
  [50, 50, 0, 0],
  [undefined, undefined, 0, 0],
  [50, 250, 0, 0],
])(
  'on a bar from 0 to 200, a range from %s to %s starts at %d percent and is %d percent wide',
  (bottom, top, left, width) => {
    const fill = { leftPercent: left, widthPercent: width };
    expect(calculateBarFillDimensions(bottom, top, 0, 200)).toEqual(fill);
  },
);

const t = i18n.bind('portal', 'selectorModal');
const fahrenheit = { t, min: 75, max: 210, tempUnit: TEMP_UNIT.FAHRENHEIT };
const celsius = { ...fahrenheit, tempUnit: TEMP_UNIT.CELSIUS };

test('a target outside its range is rejected, with the range in the user’s unit', () => {
  const validate = createTargetTempValidator(fahrenheit);
  expect([0, 74, 75, 210, 211].map(validate)).toEqual([
    'Range 75°F - 210°F',
    'Range 75°F - 210°F',
    undefined,
    undefined,
    'Range 75°F - 210°F',
  ]);
  // The lower limit of 40 °F is shown as 4 °C. If the user types 4 °C, the app stores 39 °F, which must be valid, too.
  expect(createTargetTempValidator({ ...celsius, min: 40 })(39)).toBeUndefined();
  expect(createTargetTempValidator(celsius)(0)).toBe('Range 24°C - 99°C');
});

test('food can’t be removed from the heat above its target temperature', () => {
  const validate = createRemoveFromHeatValidator({ ...fahrenheit, targetTemp: 145 });
  expect(validate(145)).toBeUndefined();
  expect(validate(146)).toBe('Cannot Exceed Target Temp (145°F)');
  expect(validate(20)).toBe('Range 75°F - 210°F');
});

test('a rest time must be less than ten hours', () => {
  const validate = createRestTimeValidator({ t });
  expect([35_940, 36_000].map(validate)).toEqual([undefined, 'Max Time Allowed is 9:59']);
});

test.each([
  [{}, undefined],
  [{ bottom: 0, top: 300 }, undefined],
  [{ bottom: 300, top: 300 }, undefined],
  [{ bottom: 300, top: 250 }, 'Below Temp is Higher Than Above Temp'],
  [{ bottom: 20 }, 'Range 32°F - 572°F'],
  [{ top: 600 }, 'Range 32°F - 572°F'],
])('validation of the ambient alerts %o', (range, message) => {
  const validate = createAmbientAlertsValidator({ ...fahrenheit, minValue: 32, maxValue: 572 });
  expect(validate({ ...range, selected: 'bottom' })).toBe(message);
});
