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
import { spawnForPerson } from '@/state/auth/spawnForPerson';
import type { EmailCredentials, ServiceUser, SignInRequest } from '@/state/auth/types';
import { checkUserExist } from '@/state/auth/user';
import { deviceActionCreators } from '@/state/device/actions';
import type { DeviceRecord } from '@/state/device/types';
import { notificationActionCreators } from '@/state/notification/actions';
import { userClientActionCreators } from '@/state/userClient/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { showFailure } from '@/ui/design/toast/showFailure';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { attempt } from './attempt';
import { queryResets, signIns, signOuts } from './running';
import { removeUnlisted } from './syncUserDevices';

/** The app is signed out while somebody signs in. */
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

/** Takes the provider's account to the auth service, which answers with the user's record. */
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
 * Asks for the appliances while the auth service still answers. The devices service may hear of somebody new only through it,
 * so a caller that gets no list here asks again afterwards.
 */
function* loadAhead(token: string, isNewUser: boolean) {
  if (isNewUser) return undefined;
  try {
    return yield* loadUserDevices(token);
  } catch (error) {
    authLog.warn('No appliances before the sign-in:', error);
    return undefined;
  }
}

interface Newcomer {
  user: ServiceUser;
  listed: readonly Partial<UserDevice>[];
  /** Of a sign-in by e-mail. */
  email?: string;
  event: 'log_in_success' | 'sign_up_success';
}

/** What waited here for its person may have left the account meanwhile, or was reset before the account could be told. */
function* forgetFormer(records: readonly DeviceRecord[]) {
  const { uniqueDevices, owedDeregistrations } = yield* select(({ Device }) => Device);
  const listedIds = new Set(records.map(({ device_id }) => device_id));
  for (const deviceId of Object.keys(owedDeregistrations)) listedIds.delete(deviceId);
  yield* removeUnlisted(Object.keys(uniqueDevices), listedIds);
}

/** Waits for the cloud link, which a new session starts, and then says whose app this is. */
function* recordWhenConnected({ user: { user_id }, listed, email, event }: Newcomer) {
  const { success } = yield* race({
    success: take(wifiActionCreators.connectClientSuccess),
    failed: take(wifiActionCreators.connectClientFailed),
  });
  // The link may come up only for the next account.
  if (!success || !user_id || !(yield* isStillSignedIn(user_id))) return;
  yield* call(analyticsSetUserAppliances, listed);
  yield* trackUser({ userId: user_id, email, event });
}

/** The provider has made this account, and the auth service hasn't taken it up yet. */
let unfinished: EmailCredentials | undefined;

function* startSession({ payload }: ReturnType<typeof authActionCreators.signIn>) {
  const end = signIns.begin();
  try {
    // It would take the new session with it.
    yield* call(signOuts.ended);
    yield* clearUserState();
    const { user: account, isNewUser } = yield* call(signInAtProvider, payload);
    const token = yield* call(authService.getUserToken, account);
    const { signedIn, ahead } = yield* all({
      signedIn: signInAtService('signin', account, token),
      ahead: loadAhead(token, isNewUser),
    });
    unfinished = undefined;
    const { user, session } = signedIn;
    const { listed, records, isComplete } = ahead ?? (yield* loadUserDevices(token));
    for (const device of records) {
      const { device_id: deviceId = '' } = device;
      yield* put(deviceActionCreators.updateDevice({ deviceId, device, force: true }));
    }
    yield* call(queryResets.ended);
    yield* put(authActionCreators.setUser({ ...user, ...session, isNewUser, authMethod: payload.method }));
    if (isComplete) yield* attempt('Forgetting appliances', () => forgetFormer(records));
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

/** The drawer closes at once. Nothing else would say that the account has no name yet. */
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
    yield* spawnForPerson(attempt, 'Asking for the name', askForName);
  }
  yield* put(appActionCreators.requestNotificationPermission());
  yield* put(notificationActionCreators.getNotificationCount());
  const email = action.payload.credentials?.email;
  yield* attempt('Recording the sign-in', () =>
    recordWhenConnected({ ...session, email, event: 'log_in_success' }),
  );
}

type SignUp = ReturnType<typeof authActionCreators.createUserWithEmailAndPassword>;

/** An account is named right after it was made, so a nameless one is of a try whose answer was lost. */
async function findNameless(email: string, password: string): Promise<SignInResult | undefined> {
  try {
    const known = await authService.signInWithEmailAndPassword(email, password);
    if (!known.user.displayName) return known;
    await authService.signOut();
  } catch (error) {
    authLog.warn('The sign-up can not go on with the account that exists:', getPromiseError(error));
  }
  return undefined;
}

/** A person who tries again after a failure half-way goes on with the account, and isn't told that it exists. */
async function createAtProvider(email: string, password: string): Promise<SignInResult> {
  let account: SignInResult;
  if (email === unfinished?.email) {
    account = await authService.signInWithEmailAndPassword(email, unfinished.password);
    if (password !== unfinished.password) await authService.updatePassword(account.user, password);
    unfinished = { email, password };
    return account;
  }
  try {
    account = await authService.createUserWithEmailAndPassword(email, password);
  } catch (error) {
    const isTaken = getPromiseError(error).code === Errors.Auth.EmailAlreadyInUse.code;
    const nameless = isTaken ? await findNameless(email, password) : undefined;
    if (!nameless) throw error;
    account = nameless;
  }
  unfinished = { email, password };
  return account;
}

function* startAccount({ payload: { firstName, lastName, email, password } }: SignUp) {
  const end = signIns.begin();
  try {
    yield* call(signOuts.ended);
    yield* clearUserState();
    const { user: account } = yield* call(createAtProvider, email, password);
    yield* call(authService.updateProfile, { displayName: buildDisplayName(firstName, lastName) });
    const token = yield* call(authService.getUserToken, account);
    const { user, session } = yield* signInAtService('signup', account, token);
    unfinished = undefined;
    yield* call(queryResets.ended);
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
    recordWhenConnected({ user, listed: [], email, event: 'sign_up_success' }),
  );
}
