/*
 * Checks the rules of the support form without rendering it: when it may be sent and how its
 * values become a case. The forms are plain objects that are passed straight to the functions.
 */
import { expect, test } from 'vitest';
import { getDeviceNames, isFormValid, type SupportForm, toSupportCase } from './supportForm';

// Each row has a name, the values that are added to a form with the reason 'Other', whether the
// user has appliances, and the expected result.
test.each<[string, Partial<SupportForm>, boolean, boolean]>([
  ['a description', { description: 'It beeps' }, true, true],
  ['blanks', { description: '  ' }, true, false],
  ['a telephone number', { description: 'It beeps', phone: '555 010 0199' }, true, true],
  ['a British telephone number', { description: 'It beeps', phone: '07700 900123' }, true, true],
  ['an incomplete telephone number', { description: 'It beeps', phone: '55501' }, true, false],
  ['a fault, but no selected appliance', { description: 'It beeps', reason: 'HardwareIssues' }, true, false],
  [
    'a fault and its appliance',
    { description: 'It beeps', reason: 'Connectivity', deviceName: 'Oven' },
    true,
    true,
  ],
  ['a fault if the user has no appliances', { description: 'It beeps', reason: 'Connectivity' }, false, true],
])('whether the support form is valid with %s', (_, form, hasAppliances, isValid) => {
  expect(isFormValid({ reason: 'Other', ...form }, hasAppliances)).toBe(isValid);
});

test('a field is also formatted if the user sends the form without leaving the field', () => {
  // The eleven digits start with the country code 1, which becomes '+1'. No appliance is chosen,
  // so its name is sent as an empty string.
  const form = { reason: 'Other', description: ' It beeps ', phone: '15550100199' } as const;
  expect(toSupportCase(form)).toEqual({
    reason: 'Other',
    description: 'It beeps',
    phone: '+1 (555) 010-0199',
    device_name: '',
  });
});

test.each(['+44 7700 900123', '+45 32 12 34 56'])(
  'the foreign number %s is sent as it was typed',
  (phone) => {
    const form = { reason: 'Other', description: 'It beeps', phone } as const;
    // Without its spaces the first number is '+4' and 11 more digits, the second '+4' and 9. Both
    // are within the 8 to 14 that a foreign number may have.
    expect(isFormValid(form, true)).toBe(true);
    expect(toSupportCase(form).phone).toBe(phone);
  },
);

test('appliances of the same name are one choice', () => {
  // The entry without a name is left out, and the order of first appearance is kept.
  expect(getDeviceNames([{ Name: 'Oven' }, {}, { Name: 'Oven' }, { Name: 'Hub' }])).toEqual(['Oven', 'Hub']);
});
