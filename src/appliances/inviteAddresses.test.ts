import { expect, test } from 'vitest';
import { findRecipients } from './inviteAddresses';

// Columns: title, texts, recipients, errors.
test.each([
  ['all addresses, in the given order', ['bob@a.com', '', ' cy@a.com '], ['bob@a.com', 'cy@a.com'], []],
  ['an address only once, even if it is given twice', ['bob@a.com', 'bob@a.com '], ['bob@a.com'], []],
  ['the other addresses, but not the user’s own', ['ann@a.com', 'bob@a.com'], ['bob@a.com'], ['inviteSelf']],
  ['nobody if only the user’s own address is given', ['ann@a.com'], [], ['inviteSelf']],
  ['nobody if an address is invalid', ['bob@a.com', 'cy@', 'dee'], [], ['invalidEmail', 'invalidEmail']],
])('an invitation goes to %s', (_, texts, recipients, errors) => {
  const found = findRecipients(
    texts.map((text) => ({ text })),
    'ann@a.com',
  );
  expect(found.recipients).toEqual(recipients);
  // Fields without an error are dropped, so three texts can leave two errors.
  expect(found.checked.flatMap(({ error }) => error ?? [])).toEqual(errors);
});
