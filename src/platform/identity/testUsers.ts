import { buildDisplayName } from './rules';
import type { SocialMethod, SocialSignInResult } from './types';

const people = {
  google: { givenName: 'Grace', familyName: 'Green', email: 'grace@example.com' },
  apple: { givenName: 'Adam', familyName: 'Alder', email: 'adam@example.com' },
};

/**
 * Returns the test user for a sign-in with Google or Apple at the simulator, which accepts unsigned claims as a token.
 */
export async function getTestSignIn(method: SocialMethod): Promise<SocialSignInResult> {
  const { givenName, familyName, email } = people[method];
  const claims = { sub: `test-${method}`, email, email_verified: true, name: `${givenName} ${familyName}` };
  return { idToken: JSON.stringify(claims), email, displayName: buildDisplayName(givenName, familyName) };
}
