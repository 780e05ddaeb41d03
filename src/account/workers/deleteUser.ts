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
import { getServiceFailure } from './failure';
import { signOuts } from './running';
import { depart, endCooks, signOutEverywhere } from './signOut';

const SIGN_UP: Destination = { reset: SCREENS.SIGN_UP };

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

/** Up to its last step everything can be tried again, as nothing on the phone has changed yet. */
function* deleteAccount() {
  yield* endCooksOrFail();
  const { error } = yield* removeAllSharedDevices();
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
    yield* put(authActionCreators.deleteUserFailed(getServiceFailure(error)));
    return;
  }
  // The account is gone. Whatever fails from here on must not say otherwise.
  const end = signOuts.begin();
  try {
    yield* depart({ action: authActionCreators.deleteUserSuccess(), destination: SIGN_UP });
    yield* attempt('Removing the saved sign-in', credentialStore.remove);
    yield* attempt('Showing AccountDeleteModal', () => modalPortal.show('AccountDeleteModal'));
    yield* attempt('Bringing back the intro', () => storage.remove(ONBOARDING.COMPLETED));
    yield* signOutEverywhere();
  } finally {
    end();
  }
}
