import type { IdentityConnection, SocialMethod, SocialSignIn, SocialSignInResult } from './types';

function makeCredential(
  { sdk }: IdentityConnection,
  method: SocialMethod,
  { idToken, nonce }: SocialSignInResult,
) {
  if (method === 'google') return sdk.GoogleAuthProvider.credential(idToken);
  return new sdk.OAuthProvider('apple.com').credential({ idToken, rawNonce: nonce });
}

/** Returns a sign-in that uses the token from a dialog of Google or Apple. */
export const createTokenSignIn =
  (requestSignIn: (method: SocialMethod) => Promise<SocialSignInResult>): SocialSignIn =>
  async (method, connection, account) => {
    const { sdk, auth } = connection;
    const answer = await requestSignIn(method);
    const socialCredential = makeCredential(connection, method, answer);
    const credential = account
      ? await sdk.reauthenticateWithCredential(account, socialCredential)
      : await sdk.signInWithCredential(auth, socialCredential);
    return { credential, displayName: answer.displayName };
  };
