/*
 * Connects the auth actions to the sagas that handle them. Running it once installs the watchers,
 * which stay attached to it as forked tasks and start a handler when their action is dispatched.
 * Two handlers, for settings updates and verification mails, are started directly and take their
 * own actions.
 */
import { fork, takeEvery, takeLatest } from 'typed-redux-saga';
import { authActionCreators as actions } from '@/state/auth/actions';
import { deleteUser } from './deleteUser';
import {
  checkIfEmailVerified,
  handleSendEmailVerification,
  queueEmailVerifications,
  startEmailVerifiedTimer,
} from './emailVerification';
import { reauthenticate, sendPasswordResetEmail, updatePassword } from './password';
import { createUserWithEmailAndPassword, signIn } from './signIn';
import { signOutUser } from './signOut';
import { syncUserDevices } from './syncUserDevices';
import { updateUserSaga } from './updateUser';
import { getUserSettings, queueUserSettingsUpdates } from './userSettings';

/** Starts the sagas for signing in, up and out, and for the account's data. */
export function* authSaga() {
  // With takeEvery, a second action starts a second run beside the first.
  yield* takeEvery(actions.signIn, signIn);
  // With takeLatest, a new action cancels the run still in progress, so two sign-ups don't proceed
  // side by side.
  yield* takeLatest(actions.createUserWithEmailAndPassword, createUserWithEmailAndPassword);
  yield* takeEvery(actions.sendPasswordResetEmail, sendPasswordResetEmail);
  yield* fork(queueUserSettingsUpdates);
  yield* takeLatest(actions.getUserSettings, getUserSettings);
  // Needs fork, because its loop never returns: waiting for it here would leave the watchers below
  // uninstalled.
  yield* fork(queueEmailVerifications);
  // Bypasses the queue above, so neither its pause nor its check for an already verified address
  // applies.
  yield* takeEvery(actions.forceSendEmailVerification, handleSendEmailVerification);
  yield* takeEvery(actions.updateUser, updateUserSaga);
  yield* takeEvery(actions.updatePassword, updatePassword);
  yield* takeEvery(actions.startEmailVerifiedTimer, startEmailVerifiedTimer);
  yield* takeEvery(actions.checkIfEmailVerified, checkIfEmailVerified);
  yield* takeEvery(actions.reauthenticate, reauthenticate);
  yield* takeEvery(actions.signOutUser, signOutUser);
  yield* takeEvery(actions.deleteUser, deleteUser);
  yield* takeEvery(actions.syncUserDevices, syncUserDevices);
}
