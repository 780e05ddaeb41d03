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

/** Both names of such a text; nothing where the provider has one of another form. */
export function readDisplayName(displayName: string | null | undefined) {
  const [familyName, givenName] = displayName?.split(', ') ?? [];
  return familyName && givenName ? { givenName, familyName } : undefined;
}
