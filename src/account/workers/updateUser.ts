import { call, put, select } from 'typed-redux-saga';
import { Errors } from '@/base/errors';
import { workerLog } from '@/base/log';
import { getNewToken } from '@/cloud/identityToken';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { type UpdateUserBody, USERS_SERVICE } from '@/cloud/rest/users';
import { getAuthPromiseError } from '@/cloud/signedInUser/authProviders';
import { updateCredentials } from '@/cloud/signedInUser/credentials';
import { updateStoredUser, whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { logEvent } from '@/platform/analytics';
import { authService } from '@/platform/identity';
import { buildDisplayName, readDisplayName } from '@/platform/identity/rules';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';

interface Update {
  firstName?: string;
  lastName?: string;
  email?: string;
  email_verified?: boolean;
}

/** Changes the user's account at the identity provider. Returns the changes for the users service. */
function* updateAccount({ firstName, lastName, email, email_verified }: Update) {
  const stored = yield* select(userSelector);
  const account = yield* call(authService.currentUser);
  if (!account) throw Errors.Auth.UserNotFound;

  let change: UpdateUserBody | undefined;
  if (firstName || lastName) {
    // If only one of the names changes, take the other one from the provider: another phone may have changed it.
    const known = readDisplayName(account.displayName);
    const first_name = firstName || known?.givenName || stored.first_name;
    const last_name = lastName || known?.familyName || stored.last_name;
    change = { first_name, last_name };
    yield* call(authService.updateProfile, { displayName: buildDisplayName(first_name, last_name) });
  }
  if (email_verified) change = { email_verified };
  if (email) {
    yield* call(authService.updateEmail, account, email);
    yield* call(updateCredentials, stored.email, { email });
    change = { email };
  }
  return change;
}

function* updateEverywhere(update: Update) {
  const { user_id = '' } = yield* select(userSelector);
  const change = yield* updateAccount(update);
  if (!change) return undefined;
  // A change of address invalidates the old token, which also contains the old address. Request a new token before
  // reporting the success, because other workers send requests with the stored token after that report.
  yield* call(getNewToken);
  const user = yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'updateUser',
    functionParams: [user_id, change],
  });
  yield* updateStoredUser(user_id, user);
  return change;
}

export function* updateUserSaga({ payload }: ReturnType<typeof authActionCreators.updateUser>) {
  const update: Update = payload;
  // Whether the user has made this change in a form. Other changes dispatch no success or failure, because an open form
  // would take it for the outcome of its own request.
  const isFromForm = !update.email_verified;
  try {
    const change = yield* whileSignedIn(updateEverywhere(update));
    if (!isFromForm) return;
    yield* put(authActionCreators.updateUserSuccess());
    const type = update.email ? 'email' : 'name';
    if (change) yield* call(logEvent, 'user.account.update', { type });
  } catch (error) {
    workerLog.error('updateUser error:', error);
    if (isFromForm) yield* put(authActionCreators.updateUserFailed(getAuthPromiseError(error)));
  }
}
