/*
 * Connects the caller's account to the records and tokens that the app needs after it has signed
 * in, and has mails sent for verification and password resets. Signing up and signing in run the
 * same code, so the app may call either one first.
 */
import { randomUUID } from 'node:crypto';
import type { Cloud } from '../cloud.ts';
import { HttpError } from '../frame/http.ts';
import { route } from '../frame/rest.ts';
import { mailPasswordReset, mailVerification } from '../identity/actions.ts';
import { issueCloudToken } from '../identity/tokens.ts';
import { getOrCreateUserRecord } from './userRecords.ts';

/** Returns an account's identity id. It never changes, because the topics of the account's appliances contain it. */
export function identityIdOf(cloud: Cloud, accountId: string) {
  const ids = cloud.store.records<string>('cloud identities');
  // The first call creates the id and stores it; later calls find it there. Creating it anew would
  // cut the account off from its appliances' topics.
  return ids.get(accountId) ?? ids.put(accountId, `us-east-1:${randomUUID()}`);
}

export const auth = [
  route({
    method: 'POST',
    path: '/signup',
    auth: 'bearer',
    handle: ({ caller }, cloud) => getOrCreateUserRecord(cloud, caller.account),
  }),
  route({
    method: 'POST',
    path: '/signin',
    auth: 'bearer',
    handle: ({ caller }, cloud) => getOrCreateUserRecord(cloud, caller.account),
  }),
  route({
    method: 'POST',
    path: '/token',
    auth: 'bearer',
    handle({ caller }, cloud) {
      // The identity id stays the same from call to call, while a token is issued for each
      // request.
      const cognito_id = identityIdOf(cloud, caller.account.id);
      return { cognito_id, cognito_token: issueCloudToken(cloud, cognito_id, caller.account.id) };
    },
  }),
  route({
    method: 'POST',
    path: '/send-email-verification',
    auth: 'bearer',
    handle({ caller }, cloud) {
      mailVerification(cloud, caller.account);
    },
  }),
  route({
    method: 'POST',
    path: '/send-password-reset',
    auth: 'none',
    body: { email: 'text' },
    // This route takes the address from the body instead of a caller, since somebody who has
    // forgotten the password can't sign in.
    handle({ body }, cloud) {
      try {
        mailPasswordReset(cloud, body.email);
      } catch (error) {
        // Only the code for an unknown address becomes a 404. Other errors are answered as a
        // malformed address.
        if (error instanceof HttpError && error.code === 'EMAIL_NOT_FOUND') {
          throw new HttpError(404, 'NotFound', 'There is no account with this address');
        }
        throw new HttpError(400, 'BadRequest', 'This is not an email address');
      }
    },
  }),
];
