import type { Action, Dispatch } from '@reduxjs/toolkit';
import { getAuthPromiseError } from '@/cloud/signedInUser/authProviders';
import { authActionCreators as actions } from '@/state/auth/actions';

/** Requests that users can make before the workers have loaded, and the actions that report their failure. */
const requests = [
  [actions.signIn, actions.signInFailed],
  [actions.createUserWithEmailAndPassword, actions.createUserWithEmailAndPasswordFailed],
  [actions.sendPasswordResetEmail, actions.sendPasswordResetEmailFailed],
] as const;

/**
 * Reports requests as failed if the workers can't be loaded, with the error for a missing network. Otherwise the button
 * would stay busy until the network is back, and then sign in a user who may be doing something else.
 */
export function failRequests(
  withdraw: (matches: (action: Action) => boolean) => Action[],
  dispatch: Dispatch,
): void {
  const error = getAuthPromiseError({ code: 'auth/network-request-failed' });
  for (const [request, failed] of requests) {
    if (withdraw(request.match).length > 0) dispatch(failed(error));
  }
}
