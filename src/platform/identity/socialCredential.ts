import type { Connection, SocialMethod, SocialSignIn, SocialSignInResult } from './types';

function makeCredential({ sdk }: Connection, method: SocialMethod, { idToken, nonce }: SocialSignInResult) {
  if (method === 'google') return sdk.GoogleAuthProvider.credential(idToken);
  return new sdk.OAuthProvider('apple.com').credential({ idToken, rawNonce: nonce });
}

/** For dialogs that hand over a token of Google or Apple, with which the app signs in. */
export const signInWithToken =
  (askFor: (method: SocialMethod) => Promise<SocialSignInResult>): SocialSignIn =>
  async (method, connection, account) => {
    const { sdk, auth } = connection;
    const answer = await askFor(method);
    const given = makeCredential(connection, method, answer);
    const credential = account
      ? await sdk.reauthenticateWithCredential(account, given)
      : await sdk.signInWithCredential(auth, given);
    return { credential, displayName: answer.displayName };
  };
