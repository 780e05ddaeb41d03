import { expect, test } from 'vitest';
import {
  createArrayNumber,
  generatePickerHoursArray,
  generatePickerMinutesArray,
  includeValue,
} from './pickerLists';

test.each([
  [createArrayNumber(1, 10, 4), ['1', '5', '9']],
  [createArrayNumber(5, 5, 0), ['5']],
  [generatePickerHoursArray(1, 59), ['0']],
  [generatePickerHoursArray(1, 60), ['0', '1']],
  [generatePickerHoursArray(90, 200), ['0', '1', '2', '3']],
  [generatePickerMinutesArray(5999, 15), ['0', '15', '30', '45']],
  [generatePickerMinutesArray(20, 10), ['0', '10', '20']],
  [includeValue(['0', '15', '30', '45'], 20), ['0', '15', '20', '30', '45']],
  [includeValue(['0', '15', '30', '45'], 59), ['0', '15', '30', '45', '59']],
  [includeValue(['1', '2'], 0), ['1', '2']],
])('the lists for a wheel contain the right items (case %#)', (list, expected) => {
  expect(list).toEqual(expected);
});

test('the longest duration can be selected', () => {
  expect(generatePickerHoursArray(1, 5999).at(-1)).toBe('99');
  expect(generatePickerMinutesArray(5999, 1).at(-1)).toBe('59');
});
