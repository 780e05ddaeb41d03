import { all, call, put, race, select, take } from 'typed-redux-saga';
import { Errors, getPromiseError } from '@/base/errors';
import { authLog, workerLog } from '@/base/log';
import { getTokenExpiration } from '@/base/tokenExpiration';
import { AUTH_SERVICE } from '@/cloud/rest/auth';
import type { UserDevice } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { extractAuthProviders, getAuthPromiseError } from '@/cloud/signedInUser/authProviders';
import { saveCredentials } from '@/cloud/signedInUser/credentials';
import { analyticsSetUserAppliances } from '@/cloud/signedInUser/devices';
import { loadUserDevices } from '@/cloud/signedInUser/loadUserDevices';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { trackUser } from '@/cloud/signedInUser/tracking';
import { authService } from '@/platform/identity';
import { buildDisplayName } from '@/platform/identity/rules';
import type { ProviderAccount, SignInResult } from '@/platform/identity/types';
import { appActionCreators } from '@/state/app/actions';
import { authActionCreators } from '@/state/auth/actions';
import { spawnUntilSignOut } from '@/state/auth/spawnUntilSignOut';
import type { AuthServiceUser, EmailCredentials, SignInRequest } from '@/state/auth/types';
import { checkUserExist } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { notificationActionCreators } from '@/state/notification/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showFailure } from '@/ui/design/toast/showFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { attempt } from './attempt';
import { queryResetTracker, signInTracker, signOutTracker } from './operationTrackers';
import { removeUnlistedDevices } from './syncUserDevices';

/** Signs out the current user before a sign-in or sign-up. */
export function* clearUserState() {
  try {
    yield* put(authActionCreators.clearUser());
    yield* call(authService.signOut);
  } catch (error) {
    workerLog.error('clearUserState error:', error);
  }
}

async function signInAtProvider({ method, credentials }: SignInRequest): Promise<SignInResult> {
  switch (method) {
    case 'email':
      return authService.signInWithEmailAndPassword(credentials.email, credentials.password);
    case 'google':
      return authService.signInWithGoogle();
    case 'apple':
      return authService.signInWithApple();
    default:
      method satisfies never;
      throw Errors.Auth.DefaultError;
  }
}

/**
 * Signs in at the auth service, for which the identity provider has issued `token`. Returns the user's record and the
 * session.
 */
function* signInAtService(functionName: 'signin' | 'signup', account: ProviderAccount, token: string) {
  const user = yield* fetchApi({
    ...AUTH_SERVICE,
    functionName,
    serviceParams: { accessToken: token },
  });
  if (!checkUserExist(user)) {
    yield* clearUserState();
    throw Errors.Auth.UserNotFound;
  }
  const session = {
    token,
    expires_at: getTokenExpiration(token),
    authProviders: extractAuthProviders(account),
  };
  return { user, session };
}

/**
 * Requests the user's appliances while the auth service is still answering. Returns undefined if this fails, and the
 * caller tries again later. It may fail because the devices service doesn't know a new user before the auth service has
 * answered.
 */
function* preloadUserDevices(token: string, isNewUser: boolean) {
  if (isNewUser) return undefined;
  try {
    return yield* loadUserDevices(token);
  } catch (error) {
    authLog.warn('No appliances before the sign-in:', error);
    return undefined;
  }
}

interface SignedInUser {
  user: AuthServiceUser;
  listed: readonly Partial<UserDevice>[];
  /** Email address, if the user signed in with one. */
  email?: string;
  event: 'log_in_success' | 'sign_up_success';
}

/**
 * Removes appliances that were kept on this phone for the user, but are no longer on the account. Also removes
 * appliances that were reset, even if the account still lists them because the service couldn't be informed.
 */
function* removeFormerDevices(records: readonly DeviceRecord[]) {
  const { uniqueDevices, owedDeregistrations } = yield* select(({ Device }) => Device);
  const listedIds = new Set(records.map(({ device_id }) => device_id));
  for (const deviceId of Object.keys(owedDeregistrations)) listedIds.delete(deviceId);
  yield* removeUnlistedDevices(Object.keys(uniqueDevices), listedIds);
}

/** Waits for the first cloud connection after the sign-in, then reports the user to the analytics. */
function* trackSignInWhenConnected({ user: { user_id }, listed, email, event }: SignedInUser) {
  const { success } = yield* race({
    success: take(wifiActionCreators.connectClientSuccess),
    failed: take(wifiActionCreators.connectClientFailed),
  });
  // Report nothing if another user has signed in meanwhile: the connection may be theirs.
  if (!success || !user_id || !(yield* isStillSignedIn(user_id))) return;
  yield* call(analyticsSetUserAppliances, listed);
  yield* trackUser({ userId: user_id, email, event });
}

/**
 * Email address and password of a sign-up that has only succeeded at the identity provider, not at the auth service.
 */
let unfinishedSignUp: EmailCredentials | undefined;

function* startSession({ payload }: ReturnType<typeof authActionCreators.signIn>) {
  const end = signInTracker.begin();
  try {
    // Wait for running sign-outs: they would end the new session, too.
    yield* call(signOutTracker.ended);
    yield* clearUserState();
    const { user: account, isNewUser } = yield* call(signInAtProvider, payload);
    const token = yield* call(authService.getUserToken, account);
    const { signedIn, preloaded } = yield* all({
      signedIn: signInAtService('signin', account, token),
      preloaded: preloadUserDevices(token, isNewUser),
    });
    unfinishedSignUp = undefined;
    const { user, session } = signedIn;
    const { listed, records, isComplete } = preloaded ?? (yield* loadUserDevices(token));
    for (const device of records) {
      const { device_id: deviceId = '' } = device;
      yield* put(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
    }
    yield* call(queryResetTracker.ended);
    yield* put(authActionCreators.setUser({ ...user, ...session, isNewUser, authMethod: payload.method }));
    if (isComplete) yield* attempt('Forgetting appliances', () => removeFormerDevices(records));
    yield* put(userClientActionCreators.handleUserClients());
    yield* put(
      deviceActionCreators.syncSharedDevices({ forceRefreshToken: true, shouldUpdateEndpoint: true }),
    );
    if (payload.method === 'email') yield* saveCredentials(payload.credentials);
    yield* put(authActionCreators.signInSuccess(user));
    return { user, listed, isNewUser };
  } catch (error) {
    authLog.error('signIn error:', error);
    yield* put(authActionCreators.signInFailed(getAuthPromiseError(error, payload.method)));
    return undefined;
  } finally {
    end();
  }
}

/**
 * Asks a new user for their name. The drawer closes before the name is saved, so this worker shows the error if saving
 * fails.
 */
function* askForName() {
  const { promise } = modalPortal.show('SetNameDrawer');
  const { isSaving } = yield* race({
    isSaving: take(authActionCreators.updateUser),
    isClosed: call(() => promise),
  });
  if (!isSaving) return;
  const { failed } = yield* race({
    success: take(authActionCreators.updateUserSuccess),
    failed: take(authActionCreators.updateUserFailed),
  });
  if (failed) showFailure('nameNotSaved');
}

export function* signIn(action: ReturnType<typeof authActionCreators.signIn>) {
  const session = yield* startSession(action);
  if (!session) return;
  const { isNewUser, user } = session;
  if (isNewUser && !user.display_name) {
    yield* spawnUntilSignOut(attempt, 'Asking for the name', askForName);
  }
  yield* put(appActionCreators.requestNotificationPermission());
  yield* put(notificationActionCreators.getNotificationCount());
  const email = action.payload.credentials?.email;
  yield* attempt('Recording the sign-in', () =>
    trackSignInWhenConnected({ ...session, email, event: 'log_in_success' }),
  );
}

type SignUp = ReturnType<typeof authActionCreators.createUserWithEmailAndPassword>;

/**
 * Returns the existing account if it has no name. Accounts are named right after their creation, so one without a name
 * is left over from a sign-up whose response was lost.
 */
async function findUnnamedAccount(email: string, password: string): Promise<SignInResult | undefined> {
  try {
    const known = await authService.signInWithEmailAndPassword(email, password);
    if (!known.user.displayName) return known;
    await authService.signOut();
  } catch (error) {
    authLog.warn('The sign-up can not go on with the account that exists:', getPromiseError(error));
  }
  return undefined;
}

/**
 * Creates the account at the provider. If an earlier attempt has already created it, this continues with that account
 * instead of reporting the address as taken.
 */
async function createAtProvider(email: string, password: string): Promise<SignInResult> {
  let account: SignInResult;
  if (email === unfinishedSignUp?.email) {
    account = await authService.signInWithEmailAndPassword(email, unfinishedSignUp.password);
    if (password !== unfinishedSignUp.password) await authService.updatePassword(account.user, password);
    unfinishedSignUp = { email, password };
    return account;
  }
  try {
    account = await authService.createUserWithEmailAndPassword(email, password);
  } catch (error) {
    const isEmailTaken = getPromiseError(error).code === Errors.Auth.EmailAlreadyInUse.code;
    const unnamedAccount = isEmailTaken ? await findUnnamedAccount(email, password) : undefined;
    if (!unnamedAccount) throw error;
    account = unnamedAccount;
  }
  unfinishedSignUp = { email, password };
  return account;
}

function* startAccount({ payload: { firstName, lastName, email, password } }: SignUp) {
  const end = signInTracker.begin();
  try {
    yield* call(signOutTracker.ended);
    yield* clearUserState();
    const { user: account } = yield* call(createAtProvider, email, password);
    yield* call(authService.updateProfile, { displayName: buildDisplayName(firstName, lastName) });
    const token = yield* call(authService.getUserToken, account);
    const { user, session } = yield* signInAtService('signup', account, token);
    unfinishedSignUp = undefined;
    yield* call(queryResetTracker.ended);
    yield* put(authActionCreators.setUser({ ...user, ...session, authMethod: 'email' }));
    yield* put(userClientActionCreators.handleUserClients());
    yield* put(wifiActionCreators.connectClient({ forceRefreshToken: true, shouldUpdateEndpoint: true }));
    yield* saveCredentials({ email, password });
    yield* put(authActionCreators.createUserWithEmailAndPasswordSuccess(user));
    return user;
  } catch (error) {
    authLog.error('createUserWithEmailAndPassword error:', error);
    yield* put(authActionCreators.createUserWithEmailAndPasswordFailed(getAuthPromiseError(error)));
    return undefined;
  } finally {
    end();
  }
}

export function* createUserWithEmailAndPassword(action: SignUp) {
  const user = yield* startAccount(action);
  if (!user) return;
  const { email } = action.payload;
  yield* attempt('Recording the sign-up', () =>
    trackSignInWhenConnected({ user, listed: [], email, event: 'sign_up_success' }),
  );
}
