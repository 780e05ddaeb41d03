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
import { departures } from '@/state/auth/departures';
import { userSelector } from '@/state/auth/selectors';
import { getServiceFailure } from './failure';

const CHECK_INTERVAL_MS = 1000;

/** Answers whether the mail was sent. */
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
    yield* put(actions.sendEmailVerificationFailed(getServiceFailure(error)));
    return false;
  }
}

function* sendAndPause() {
  // A person who asked while they had to wait may have opened the link of the last mail since.
  if ((yield* select(userSelector)).email_verified) return;
  const isSent = yield* call(handleSendEmailVerification);
  // A person who got no mail may ask again at once.
  if (isSent) yield* delay(EMAIL_MAX_SEND_RATE_SECONDS * 1000);
}

/** Of the requests within the time between two mails, the last one is sent at its end. The next person doesn't wait for that. */
export function* sendEmailVerificationInTurn() {
  const requests = yield* actionChannel(actions.sendEmailVerification, buffers.sliding(1));
  while (true) {
    yield* take(requests);
    const { hasLeft } = yield* race({ turn: call(sendAndPause), hasLeft: take(departures) });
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
    yield* put(actions.checkIfEmailVerifiedFailed(getServiceFailure(error)));
  }
}

function* emailVerifiedTimer() {
  while (true) {
    yield* delay(CHECK_INTERVAL_MS);
    yield* put(actions.checkIfEmailVerified());
    yield* take([actions.checkIfEmailVerifiedSuccess, actions.checkIfEmailVerifiedFailed]);
  }
}

/** Checks again and again until told to stop. */
export function* startEmailVerifiedTimer() {
  yield* race({ checks: call(emailVerifiedTimer), stop: take(actions.stopEmailVerifiedTimer) });
}
