import { expect, test } from 'vitest';
import { getDeviceNames, isFormValid, type SupportForm, toSupportCase } from './supportForm';

test.each<[string, Partial<SupportForm>, boolean, boolean]>([
  ['a description', { description: 'It beeps' }, true, true],
  ['blanks', { description: '  ' }, true, false],
  ['a telephone number', { description: 'It beeps', phone: '555 010 0199' }, true, true],
  ['half a number', { description: 'It beeps', phone: '55501' }, true, false],
  ['a fault without its appliance', { description: 'It beeps', reason: 'HardwareIssues' }, true, false],
  [
    'a fault of an appliance',
    { description: 'It beeps', reason: 'Connectivity', deviceName: 'Oven' },
    true,
    true,
  ],
  ['a fault where there is no appliance', { description: 'It beeps', reason: 'Connectivity' }, false, true],
])('%s', (_, form, hasAppliances, isValid) => {
  expect(isFormValid({ reason: 'Other', ...form }, hasAppliances)).toBe(isValid);
});

test('a case that is sent from within a field is as tidy as after leaving it', () => {
  const form = { reason: 'Other', description: ' It beeps ', phone: '15550100199' } as const;
  expect(toSupportCase(form)).toEqual({
    reason: 'Other',
    description: 'It beeps',
    phone: '+1 (555) 010-0199',
    device_name: '',
  });
});

test('appliances of the same name are one choice', () => {
  expect(getDeviceNames([{ Name: 'Oven' }, {}, { Name: 'Oven' }, { Name: 'Hub' }])).toEqual(['Oven', 'Hub']);
});
