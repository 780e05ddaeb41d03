import { expect, test } from 'vitest';
import { findRecipients } from './invitedPeople';

// Each row holds a title, the texts, the recipients and the errors.
test.each([
  ['addresses in their order', ['bob@a.com', '', ' cy@a.com '], ['bob@a.com', 'cy@a.com'], []],
  ['somebody once, whose address is written twice', ['bob@a.com', 'bob@a.com '], ['bob@a.com'], []],
  ['the others, without the own address', ['ann@a.com', 'bob@a.com'], ['bob@a.com'], ['inviteSelf']],
  ['nobody, where only the own address is written', ['ann@a.com'], [], ['inviteSelf']],
  ['nobody, while an address is wrong', ['bob@a.com', 'cy@', 'dee'], [], ['invalidEmail', 'invalidEmail']],
])('an invitation goes to %s', (_, texts, recipients, errors) => {
  const found = findRecipients(
    texts.map((text) => ({ text })),
    'ann@a.com',
  );
  expect(found.recipients).toEqual(recipients);
  // `?? []` removes the fields that have no error.
  expect(found.checked.flatMap(({ error }) => error ?? [])).toEqual(errors);
});
