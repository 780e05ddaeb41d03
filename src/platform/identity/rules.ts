import { Errors } from '@/base/errors';

export function validateEmailAndPassword(email: string | undefined, password: string | undefined): void {
  if (!email) throw Errors.App.InvalidInput({ message: 'Email is empty' });
  if (!password) throw Errors.App.InvalidInput({ message: 'Password is empty' });
}

/** Returns a display name like "Doe, Jane". The services split it at the comma. */
export function buildDisplayName(
  givenName: string | null | undefined,
  familyName: string | null | undefined,
): string | null {
  return [familyName, givenName].filter(Boolean).join(', ') || null;
}

/** Returns the two names in a display name like "Doe, Jane". Undefined if it has another form. */
export function readDisplayName(displayName: string | null | undefined) {
  const [familyName, givenName] = displayName?.split(', ') ?? [];
  return familyName && givenName ? { givenName, familyName } : undefined;
}
