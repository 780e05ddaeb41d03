/*
 * Checks both uses of an `Errors` entry, as an error and as a function that creates errors, and
 * then how caught values of any kind become plain records.
 */
import { expect, test } from 'vitest';
import { AppError, Errors, getPromiseError } from './errors';

/**
 * Defaults that fill whatever a caught value lacks. The cases below spread this record and replace
 * only what the value brings along.
 */
const unknown = {
  code: 'unknown',
  message: 'Something went wrong. Please try again!',
  translationKey: 'errors:unknown',
};

test('an entry of `Errors` is an error, and creates errors with its defaults', () => {
  const ping = Errors.RequestFailed({
    message: 'Failed to ping',
    translationKey: 'errors:wifi.failedToPing',
  });

  expect(AppError.isAppError(Errors.RequestTimedOut)).toBe(true);
  expect(Errors.RequestTimedOut.promiseError).toEqual({
    code: 'request-timed-out',
    message: 'Request timed out',
    translationKey: 'errors:requestTimedOut',
  });
  expect(ping).toBeInstanceOf(Error);
  expect(ping.promiseError).toEqual({
    code: 'request-failed',
    message: 'Failed to ping',
    translationKey: 'errors:wifi.failedToPing',
  });
  // Without overrides, the defaults remain unchanged.
  expect(Errors.RequestFailed().promiseError).toEqual(Errors.RequestFailed.promiseError);
});

test.each([Errors.Forbidden, Errors.Forbidden()])('reports and logs show what failed and where', (error) => {
  expect(String(error)).toBe('AppError: Forbidden');
  // An entry creates its stack trace when it is read, so the trace leads to this test and not just
  // to the place where the entry was defined.
  expect(error.stack).toContain('errors.test');
});

test('an override without a value removes the translation key', () => {
  // The key is present in the overrides, so its `undefined` replaces the default when the two are
  // spread together.
  expect(Errors.Unknown({ translationKey: undefined }).translationKey).toBeUndefined();
});

// Only the known members are carried over, which is why `token` is missing from the expected
// record.
test.each([
  ['a text', 'no route', { ...unknown, message: 'no route' }],
  ['nothing', undefined, { ...unknown, message: 'undefined' }],
  ['a record with only a code', { code: -3 }, { ...unknown, code: -3 }],
  ['an error of the platform', new TypeError('x is null'), { ...unknown, message: 'x is null' }],
  [
    'an error of a library',
    Object.assign(new Error('Denied'), { code: 'E_DENIED' }),
    { ...unknown, code: 'E_DENIED', message: 'Denied' },
  ],
  ['a record with other fields', { code: 'a', token: 'secret' }, { ...unknown, code: 'a' }],
  [
    'an application error',
    Errors.Command.Failed({ code: 7 }),
    { ...Errors.Command.Failed.promiseError, code: 7 },
  ],
  ['an entry of the error catalogue', Errors.Forbidden, Errors.Forbidden.promiseError],
])('%s becomes a failure record', (_, caught, record) => {
  // `toEqual` ignores fields that are `undefined`, so the expected records needn't list
  // `translationVariables`.
  expect(getPromiseError(caught)).toEqual(record);
});
