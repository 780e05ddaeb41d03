import { buildDisplayName } from './rules';
import type { SocialMethod, SocialSignInResult } from './types';

const people = {
  google: { givenName: 'Grace', familyName: 'Green', email: 'grace@example.com' },
  apple: { givenName: 'Adam', familyName: 'Alder', email: 'adam@example.com' },
};

/** The people who sign in with Google and Apple at the simulator, which takes unsigned claims for a token. */
export async function askTestPerson(method: SocialMethod): Promise<SocialSignInResult> {
  const { givenName, familyName, email } = people[method];
  const claims = { sub: `test-${method}`, email, email_verified: true, name: `${givenName} ${familyName}` };
  return { idToken: JSON.stringify(claims), email, displayName: buildDisplayName(givenName, familyName) };
}
