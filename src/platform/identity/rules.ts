import { Errors } from '@/base/errors';

export function validateEmailAndPassword(email: string | undefined, password: string | undefined): void {
  if (!email) throw Errors.App.InvalidInput({ message: 'Email is empty' });
  if (!password) throw Errors.App.InvalidInput({ message: 'Password is empty' });
}

/** "Doe, Jane": the services take the names apart again at the comma. */
export function buildDisplayName(
  givenName: string | null | undefined,
  familyName: string | null | undefined,
): string | null {
  return [familyName, givenName].filter(Boolean).join(', ') || null;
}
