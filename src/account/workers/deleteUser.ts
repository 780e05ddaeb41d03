/*
 * Deletes an account in two phases: first at the services, then on the phone. A failure in the
 * first phase is reported through `deleteUserFailed` and ends the saga, with the user still signed
 * in. Once the first phase has succeeded, the second signs out locally and tidies up, registered
 * with `signOutTracker` for as long as it runs.
 */
import { put, select } from 'typed-redux-saga';
import type { Destination } from '@/account/routing/destination';
import { Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { ONBOARDING } from '@/base/onboardingKeys';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { USERS_SERVICE } from '@/cloud/rest/users';
import { whileSignedIn } from '@/cloud/signedInUser/storedUser';
import { removeAllSharedDevices } from '@/devices/management/shares';
import { SCREENS } from '@/navigation/screens';
import { credentialStore } from '@/platform/credentials';
import { storage } from '@/platform/keyValue';
import { authActionCreators } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { attempt } from './attempt';
import { signOutTracker } from './operationTrackers';
import { endCooks, signOutLocally, signOutOfServices } from './signOut';
import { translateServiceError } from './translateServiceError';

const SIGN_UP: Destination = { reset: SCREENS.SIGN_UP };

/**
 * Turns the result of `endCooks` into an exception, so that a cook that failed to end or timed out
 * stops the deletion before shares or account are touched.
 */
function* endCooksOrFail() {
  const { failed, timeout } = yield* endCooks();
  if (failed) throw failed.payload;
  if (timeout) {
    throw Errors.RequestTimedOut({
      message: 'Failed to terminate cooking session. Please stop the cooking session and try again.',
      translationKey: 'errors:session.failedToTerminate',
    });
  }
}

/** Deletes the account at the services. Can be repeated after a failure, because nothing on the phone changes. */
function* deleteAccount() {
  // The account goes last: a throw from either step before it leaves the account in place for
  // another attempt.
  yield* endCooksOrFail();
  const { error } = yield* removeAllSharedDevices();
  // The error comes back as a value, so it has to be thrown here to stop the deletion.
  if (error) throw getPromiseError(error);
  const { user_id = '' } = yield* select(userSelector);
  yield* fetchApi({
    ...USERS_SERVICE,
    functionName: 'deleteUser',
    functionParams: [user_id],
  });
}

export function* deleteUser() {
  try {
    yield* whileSignedIn(deleteAccount());
  } catch (error) {
    workerLog.error('deleteUser error:', error);
    yield* put(authActionCreators.deleteUserFailed(translateServiceError(error)));
    return;
  }
  // From here on, only log failures. The account is already deleted, so they must not be reported as a failed deletion.
  const end = signOutTracker.begin();
  // The finally block matters here: without it, a throw or a cancellation would leave the tracker
  // reporting a running sign-out, and whoever awaits `ended()` would wait forever.
  try {
    yield* signOutLocally({ action: authActionCreators.deleteUserSuccess(), destination: SIGN_UP });
    // Each extra step has its own `attempt`, so if removing the saved sign-in fails, the modal and
    // the intro still get their turn.
    yield* attempt('Removing the saved sign-in', credentialStore.remove);
    yield* attempt('Showing AccountDeleteModal', () => modalPortal.show('AccountDeleteModal'));
    yield* attempt('Bringing back the intro', () => storage.remove(ONBOARDING.COMPLETED));
    yield* signOutOfServices();
  } finally {
    end();
  }
}
