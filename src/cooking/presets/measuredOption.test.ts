/*
 * Checks how a measured preset option is shown and which preference its unit button sets. The
 * phone's measurement system is mocked for each row, so the tables can combine it with a stored
 * preference and show which of them wins.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { i18n } from '@/i18n/i18n';
import { localeService } from '@/platform/locale';
import { getOtherUnit, getSliderOption } from './measuredOption';

/**
 * The range converts to 1 × 2.54 = 2.54 and 1.5 × 2.54 = 3.81, which are shown as 2.5 and 3.8.
 */
const steak = { node_id: '1', name: '1 - 1.5 in', data: { measurement: { unit: 'in', value: [1, 1.5] } } };
const roast = { node_id: '2', name: '2 lb', data: { measurement: { unit: 'lb', value: [2] } } };
/**
 * Centimetres have no entry in the conversion table, so this option keeps its name, has no second
 * text and offers no other unit.
 */
const pizza = { node_id: '3', name: '30 cm', data: { measurement: { unit: 'cm', value: [30] } } };

// A preference beats the phone's system, as the rows with { length: … } show. The weight
// preference in the fourth row has no effect on a length.
test.each([
  ['metric', steak, undefined, '2.5-3.8 cm', '1 - 1.5 in'],
  ['us', steak, undefined, '1 - 1.5 in', '2.5-3.8 cm'],
  ['us', steak, { length: 'cm' }, '2.5-3.8 cm', '1 - 1.5 in'],
  ['metric', steak, { length: 'in', weight: 'kg' }, '1 - 1.5 in', '2.5-3.8 cm'],
  ['metric', roast, undefined, '0.9 kg', '2 lb'],
  ['us', pizza, undefined, '30 cm', undefined],
] as const)(
  'with %s units on the phone, %o with the preference %o is shown as %s',
  (system, node, preference, text, subText) => {
    vi.spyOn(localeService, 'getMeasurementSystem').mockReturnValue(system);
    expect(getSliderOption({ node, measurementPreference: preference })).toEqual({ text, subText });
  },
);

// The expected preference holds only the key for the node's kind of unit, so switching a length
// leaves the weight setting alone.
test.each([
  ['us', steak, {}, { length: 'cm' }],
  ['metric', steak, {}, { length: 'in' }],
  ['us', roast, { weight: 'kg' }, { weight: 'lb' }],
  ['us', pizza, {}, undefined],
] as const)(
  'with %s units on the phone, pressing the unit button changes the unit of %o with preference %o',
  (...row) => {
    const [system, node, preference, expected] = row;
    vi.spyOn(localeService, 'getMeasurementSystem').mockReturnValue(system);
    expect(getOtherUnit(node, preference)).toEqual(expected);
  },
);

test('centimetres have a decimal comma in French', () => {
  const language = vi.spyOn(i18n, 'language', 'get').mockReturnValue('fr-CA');
  // Registered before the assertion, so the language is restored even if the test fails.
  onTestFinished(() => language.mockRestore());
  expect(getSliderOption({ node: steak, measurementPreference: { length: 'cm' } }).text).toBe('2,5-3,8 cm');
});
