import { expect, test } from 'vitest';
import { signInSchema, updateNameSchema, userSchema } from './schemas';

const ann = { firstName: 'Ann', lastName: 'Doe', email: 'ann@example.com', password: 'secret12' };

test.each([
  [{ firstName: '   ' }, 'firstName.required'],
  [{ firstName: ` ${'a'.repeat(40)} ` }, undefined],
  [{ firstName: 'a'.repeat(41) }, 'firstName.maxLength'],
  [{ lastName: 'a'.repeat(80) }, undefined],
  [{ lastName: `${'a'.repeat(80)},` }, 'lastName.maxLength'],
  [{ lastName: 'Doe, Ann' }, 'lastName.invalid'],
  [{ email: '' }, 'email.invalid'],
  [{ email: ' ann@example.com ' }, undefined],
  [{ email: 'ann@ example.com' }, 'email.invalid'],
  [{ firstName: '🍳'.repeat(21) }, 'firstName.maxLength'],
  [{ password: '🍳🥘🍲🧄' }, undefined],
  [{ password: '1234567' }, 'password.minLength'],
  [{ password: ' '.repeat(8) }, undefined],
])('a new account with %o gets the error %s', (change, message) => {
  const first = userSchema.safeParse({ ...ann, ...change }).error?.issues[0]?.message;
  expect(first).toBe(message && `errors:validation.${message}`);
});

test('spaces around names and addresses are removed, those around passwords are kept', () => {
  const typed = { ...ann, firstName: ' Ann ', email: 'ann@example.com ', password: ' secret12 ' };
  expect(userSchema.parse(typed)).toEqual({ ...ann, password: ' secret12 ' });
});

test('the sign-in form needs an email address, and the form for the name needs at least one name', () => {
  expect(signInSchema.safeParse({ email: ann.email, password: '' }).success).toBe(true);
  expect(updateNameSchema.safeParse({}).success).toBe(false);
  expect(updateNameSchema.safeParse({ lastName: 'Doe' }).success).toBe(true);
});
