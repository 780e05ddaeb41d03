/*
 * Answers account requests in the format of Google's Identity Toolkit API. `answerToolkit` takes a
 * name from the path, finds the entry in `operations`, runs it with the parsed body and adds
 * `kind` to its answer. Operations find the signed-in user with `callerOf`, or with
 * `recentCallerOf` if the sign-in must be fresh. Those that sign a user in add new tokens to their
 * answer. Refusals are thrown as `HttpError`, which `formatIdentityError` turns into the JSON that
 * clients expect.
 */
import type { Cloud } from '../cloud.ts';
import { HttpError, type HttpRequest, type HttpResponse, json, readJsonBody } from '../frame/http.ts';
import {
  type Account,
  accountsOf,
  checkEmail,
  checkFreeEmail,
  createAccount,
  findByEmail,
  findByProvider,
  getPasswordChange,
  getSessionEndChange,
  signInMethods,
  signInWithPassword,
  signInWithProvider,
  updateAccount,
} from './accounts.ts';
import {
  applyMailAction,
  isMailActionKind,
  mailEmailChange,
  mailPasswordReset,
  mailVerification,
  readMailAction,
} from './actions.ts';
import { readProviderCredential } from './credentials.ts';
import { issueSession, type Session } from './sessions.ts';
import { type Caller, nowSec, readIdToken, TokenError } from './tokens.ts';

/** Changing the email address or the password, or deleting the account, requires a sign-in within this time. */
const RECENT_SEC = 300;

type Body = Record<string, unknown>;

/**
 * Returns undefined only for an absent field. An empty string passes, and the caller decides what
 * it means. `null` is refused, so `photoUrl: null` fails instead of clearing the photo.
 */
function text(body: Body, name: string): string | undefined {
  const value = body[name];
  if (value === undefined || typeof value === 'string') return value;
  throw new HttpError(400, 'INVALID_ARGUMENT', `${name} must be a text`);
}

function callerOf(cloud: Cloud, body: Body): Caller {
  const token = text(body, 'idToken');
  if (!token) throw new HttpError(400, 'MISSING_ID_TOKEN');
  try {
    return readIdToken(cloud, token);
  } catch (error) {
    // The reason of a `TokenError` becomes the response's code. Any other error while reading
    // counts as an invalid token.
    throw new HttpError(400, error instanceof TokenError ? error.reason : 'INVALID_ID_TOKEN');
  }
}

/**
 * Measures from `auth_time`, which a token refresh doesn't renew. After a sign-in at second 1000,
 * calls pass up to second 1300 and fail from 1301.
 */
function recentCallerOf(cloud: Cloud, body: Body): Caller {
  const caller = callerOf(cloud, body);
  if (caller.claims.auth_time + RECENT_SEC < nowSec(cloud)) {
    throw new HttpError(400, 'CREDENTIAL_TOO_OLD_LOGIN_AGAIN');
  }
  return caller;
}

/**
 * The password entry takes its address from the account, so it follows a change of email. Other
 * entries keep the data stored with the provider.
 */
function providerInfo(account: Account) {
  const { email, displayName, photoUrl } = account;
  return account.providers.map((provider) =>
    provider.providerId === 'password'
      ? { providerId: 'password', rawId: email, federatedId: email, email, displayName, photoUrl }
      : { ...provider, federatedId: provider.rawId },
  );
}

const profile = (account: Account) => ({
  localId: account.id,
  email: account.email,
  emailVerified: account.emailVerified,
  displayName: account.displayName,
  photoUrl: account.photoUrl,
  // Return any password hash if the account has a password. Firebase's client library treats accounts without a hash
  // and without a provider as anonymous.
  passwordHash: account.password && 'UkVEQUNURUQ=',
  providerUserInfo: providerInfo(account),
});

/**
 * Sets the sign-in time to now, so call it only when the user has just proved who they are.
 * `update` calls `issueSession` directly to keep the earlier time.
 */
const session = (cloud: Cloud, account: Account, method: string): Session =>
  issueSession(cloud, account, method, nowSec(cloud));

/** Operations at the path `accounts:<name>`, keyed by name. `run` returns the answer without its member `kind`. */
const operations: Record<string, [kind: string, run: (cloud: Cloud, body: Body) => object]> = {
  signUp: [
    'SignupNewUserResponse',
    (cloud, body) => {
      const [email, password] = [text(body, 'email'), text(body, 'password')];
      if (!email && !password) throw new HttpError(400, 'ADMIN_ONLY_OPERATION');
      if (body.idToken !== undefined) throw new HttpError(400, 'OPERATION_NOT_ALLOWED');
      // The address is checked before the missing password, so a problem with the address is
      // reported first.
      const freeEmail = checkFreeEmail(cloud, email);
      if (!password) throw new HttpError(400, 'MISSING_PASSWORD');
      const account = createAccount(cloud, {
        email: freeEmail,
        displayName: text(body, 'displayName'),
        ...getPasswordChange({ email: freeEmail }, password),
      });
      return { localId: account.id, email: freeEmail, ...session(cloud, account, 'password') };
    },
  ],
  signInWithPassword: [
    'VerifyPasswordResponse',
    (cloud, body) => {
      const email = checkEmail(text(body, 'email'));
      const password = text(body, 'password');
      if (!password) throw new HttpError(400, 'MISSING_PASSWORD');
      const account = signInWithPassword(cloud, email, password);
      const { id: localId, displayName = '' } = account;
      return { localId, email, displayName, registered: true, ...session(cloud, account, 'password') };
    },
  ],
  signInWithIdp: ['VerifyAssertionResponse', signInWithIdp],
  lookup: [
    'GetAccountInfoResponse',
    (cloud, body) => {
      const { account } = callerOf(cloud, body);
      // `validSince` is in seconds and loses its fractions here. `lastLoginAt` is in milliseconds,
      // as `Date` expects.
      const user = {
        ...profile(account),
        validSince: String(Math.floor(account.validSince)),
        createdAt: String(account.createdAt),
        lastLoginAt: String(account.lastLoginAt),
        lastRefreshAt: new Date(account.lastLoginAt).toISOString(),
      };
      return { users: [user] };
    },
  ],
  update: ['SetAccountInfoResponse', update],
  delete: [
    'DeleteAccountResponse',
    (cloud, body) => {
      accountsOf(cloud).remove(recentCallerOf(cloud, body).account.id);
      return {};
    },
  ],
  sendOobCode: [
    'GetOobConfirmationCodeResponse',
    (cloud, body) => {
      const { requestType } = body;
      if (!isMailActionKind(requestType)) throw new HttpError(400, 'INVALID_REQ_TYPE');
      // A password reset is handled before `callerOf`, because a user who forgot the password has
      // no ID token to send. The other kinds need one.
      if (requestType === 'PASSWORD_RESET') return { email: mailPasswordReset(cloud, text(body, 'email')) };
      const { account } = callerOf(cloud, body);
      return requestType === 'VERIFY_EMAIL'
        ? { email: mailVerification(cloud, account) }
        : { email: mailEmailChange(cloud, account, text(body, 'newEmail')) };
    },
  ],
  resetPassword: [
    'ResetPasswordResponse',
    (cloud, body) => {
      const code = text(body, 'oobCode');
      const { kind: requestType, email, newEmail } = readMailAction(cloud, code);
      const password = text(body, 'newPassword');
      // Without `newPassword` the code is only looked up, so a client can show the address before
      // it asks for the password.
      if (password !== undefined) {
        if (requestType !== 'PASSWORD_RESET') throw new HttpError(400, 'INVALID_OOB_CODE');
        applyMailAction(cloud, code, password);
      }
      return { requestType, email, newEmail };
    },
  ],
  createAuthUri: [
    'CreateAuthUriResponse',
    (cloud, body) => {
      const account = findByEmail(cloud, checkEmail(text(body, 'identifier')));
      const methods = account ? signInMethods(account) : [];
      return { registered: account !== undefined, allProviders: methods, signinMethods: methods };
    },
  ],
};

/**
 * With an ID token, links the provider to that account. Without one, signs in through the
 * provider. If that yields no account, the answer has `needConfirmation` and no tokens.
 */
function signInWithIdp(cloud: Cloud, body: Body): object {
  const { provider, emailVerified, claims, idToken } = readProviderCredential(text(body, 'postBody') ?? '');
  const { providerId, email, displayName } = provider;
  const answer = {
    providerId,
    email,
    displayName,
    emailVerified,
    federatedId: provider.rawId,
    rawUserInfo: JSON.stringify(claims),
    oauthIdToken: idToken,
  };

  if (body.idToken !== undefined) {
    const { account } = callerOf(cloud, body);
    const owner = findByProvider(cloud, provider);
    if (owner && owner.id !== account.id) throw new HttpError(400, 'FEDERATED_USER_ID_ALREADY_LINKED');
    // Replaces an entry of the same provider, so linking leaves one entry for it. Linking the same
    // provider user to the same account again is therefore harmless.
    const others = account.providers.filter((other) => other.providerId !== providerId);
    const linked = updateAccount(cloud, account, { providers: [...others, provider] });
    return { ...answer, localId: linked.id, ...session(cloud, linked, providerId) };
  }
  // Only a literal `false` turns `autoCreate` off. An absent field counts as true.
  const signedIn = signInWithProvider(cloud, provider, emailVerified, body.autoCreate !== false);
  if (!signedIn) {
    // Lists how the owner of this address can already sign in, so that the client can offer those
    // methods.
    const owner = email && findByEmail(cloud, email);
    return { ...answer, needConfirmation: true, verifiedProvider: owner ? signInMethods(owner) : [] };
  }
  const { account, isNewUser } = signedIn;
  return { ...answer, localId: account.id, isNewUser, ...session(cloud, account, providerId) };
}

/**
 * With a mail code, applies its action, needs no ID token and ignores the other fields. Otherwise
 * changes the caller's account.
 */
function update(cloud: Cloud, body: Body): object {
  const code = text(body, 'oobCode');
  if (code !== undefined) {
    // A password reset needs a new password, which this path doesn't pass on. `resetPassword`
    // does.
    if (readMailAction(cloud, code).kind === 'PASSWORD_RESET') throw new HttpError(400, 'INVALID_OOB_CODE');
    return profile(applyMailAction(cloud, code));
  }

  const [email, password] = [text(body, 'email'), text(body, 'password')];
  // Sending either field is enough, even if the address stays the same.
  const isSensitive = email !== undefined || password !== undefined;
  const { account, claims } = isSensitive ? recentCallerOf(cloud, body) : callerOf(cloud, body);
  const change: Partial<Account> = isSensitive ? getSessionEndChange(cloud) : {};
  // Skipping an unchanged address keeps its `emailVerified`.
  if (email !== undefined && checkEmail(email) !== account.email) {
    change.email = checkFreeEmail(cloud, email);
    change.emailVerified = false;
  }
  // An empty string clears the field, and an absent one leaves it as it is.
  if (body.displayName !== undefined) change.displayName = text(body, 'displayName') || undefined;
  if (body.photoUrl !== undefined) change.photoUrl = text(body, 'photoUrl') || undefined;
  // Each field may be a single value or a list: `'google.com'` and `['PHOTO_URL']` become
  // `['google.com', 'PHOTO_URL']`. Removals run after the assignments above, so they win if a
  // request both sets and removes a name.
  const removed = [body.deleteProvider, body.deleteAttribute].flat();
  if (removed.includes('DISPLAY_NAME')) change.displayName = undefined;
  if (removed.includes('PHOTO_URL')) change.photoUrl = undefined;
  if (removed.includes('password')) change.password = undefined;
  const providers = account.providers.filter(({ providerId }) => !removed.includes(providerId));
  // Merged before the password change is made, so `getPasswordChange` sees the new address and the
  // remaining providers.
  const updated = { ...account, ...change, providers };

  const changed = updateAccount(
    cloud,
    updated,
    password === undefined ? {} : getPasswordChange(updated, password),
  );
  // The change has ended the earlier sessions, the caller's included, so the answer brings new
  // tokens. They must be issued after that moment. Keeping `auth_time` means that a change doesn't
  // extend the time for further sensitive changes.
  const renewed = isSensitive
    ? issueSession(cloud, changed, claims.firebase.sign_in_provider, claims.auth_time)
    : {};
  return { ...profile(changed), ...renewed };
}

/** Handles requests of the identity provider's client library to `/identitytoolkit.googleapis.com`. */
export async function answerToolkit(request: HttpRequest, path: string, cloud: Cloud): Promise<HttpResponse> {
  if (!request.url.searchParams.get('key')) {
    throw new HttpError(403, 'PERMISSION_DENIED', 'The request is missing a valid API key.');
  }
  if (path === '/v1/projects') return json({ projectId: 'torvel', authorizedDomains: ['localhost'] });
  // `/v1/accounts:lookup` gives `lookup`. A path that doesn't match leaves `run` undefined, which
  // leads to the 404.
  const [kind, run] = operations[/^\/v1\/accounts:(\w+)$/.exec(path)?.[1] ?? ''] ?? [];
  if (!run || request.method !== 'POST') throw new HttpError(404, 'NOT_FOUND');
  return json({ kind: `identitytoolkit#${kind}`, ...run(cloud, (readJsonBody(request) ?? {}) as Body) });
}

export const formatIdentityError = ({ status, code, message: detail }: HttpError) => {
  // Joins code and detail, as in `INVALID_ARGUMENT : email must be a text`. A detail equal to the
  // code isn't repeated.
  const message = detail === code ? code : `${code} : ${detail}`;
  return json(
    { error: { code: status, message, errors: [{ message, reason: 'invalid', domain: 'global' }] } },
    status,
  );
};
