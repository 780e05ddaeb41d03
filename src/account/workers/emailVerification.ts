import { buffers } from 'redux-saga';
import { actionChannel, call, delay, flush, put, race, select, take } from 'typed-redux-saga';
import { EMAIL_MAX_SEND_RATE_SECONDS } from '@/account/verificationMail';
import { workerLog } from '@/base/log';
import { AUTH_SERVICE } from '@/cloud/rest/auth';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { isStillSignedIn } from '@/cloud/signedInUser/storedUser';
import { logEvent } from '@/platform/analytics';
import { authService } from '@/platform/identity';
import { authActionCreators as actions } from '@/state/auth/actions';
import { userSelector } from '@/state/auth/selectors';
import { signedOutActions } from '@/state/auth/signedOutActions';
import { translateServiceError } from './translateServiceError';

const CHECK_INTERVAL_MS = 1000;

/** Sends a verification mail at once. Returns whether that succeeded. */
export function* handleSendEmailVerification() {
  try {
    yield* fetchApi({
      ...AUTH_SERVICE,
      functionName: 'sendEmailVerification',
    });
    yield* put(actions.sendEmailVerificationSuccess());
    return true;
  } catch (error) {
    workerLog.error('sendEmailVerification error:', error);
    yield* put(actions.sendEmailVerificationFailed(translateServiceError(error)));
    return false;
  }
}

function* sendAndPause() {
  // Send nothing if the user has verified the address while this request was waiting.
  if ((yield* select(userSelector)).email_verified) return;
  const isSent = yield* call(handleSendEmailVerification);
  // Only wait if the mail was sent. After a failure, the next request is handled at once.
  if (isSent) yield* delay(EMAIL_MAX_SEND_RATE_SECONDS * 1000);
}

/**
 * Sends verification mails with a minimum time between them. Of the requests in between, only the last is kept and sent
 * afterwards. A sign-out discards it and ends the wait.
 */
export function* queueEmailVerifications() {
  const requests = yield* actionChannel(actions.sendEmailVerification, buffers.sliding(1));
  while (true) {
    yield* take(requests);
    const { hasLeft } = yield* race({ turn: call(sendAndPause), hasLeft: take(signedOutActions) });
    if (hasLeft) yield* flush(requests);
  }
}

export function* checkIfEmailVerified() {
  try {
    const { user_id, email_verified } = yield* select(userSelector);
    const isVerified = (yield* call(authService.isEmailVerified)) ?? false;
    if (isVerified && !email_verified && (yield* isStillSignedIn(user_id))) {
      yield* put(actions.updateUser({ email_verified: true }));
      yield* put(actions.setUser({ email_verified: true }));
      yield* call(logEvent, 'user.account.verify_email_success');
    }
    yield* put(actions.checkIfEmailVerifiedSuccess(isVerified));
  } catch (error) {
    workerLog.error('checkIfEmailVerified error:', error);
    yield* put(actions.checkIfEmailVerifiedFailed(translateServiceError(error)));
  }
}

function* emailVerifiedTimer() {
  while (true) {
    yield* delay(CHECK_INTERVAL_MS);
    yield* put(actions.checkIfEmailVerified());
    yield* take([actions.checkIfEmailVerifiedSuccess, actions.checkIfEmailVerifiedFailed]);
  }
}

/** Checks every second whether the address is verified, until `stopEmailVerifiedTimer` is dispatched. */
export function* startEmailVerifiedTimer() {
  yield* race({ checks: call(emailVerifiedTimer), stop: take(actions.stopEmailVerifiedTimer) });
}
