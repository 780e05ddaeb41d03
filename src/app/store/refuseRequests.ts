import type { Action, Dispatch } from '@reduxjs/toolkit';
import { getAuthPromiseError } from '@/cloud/signedInUser/authProviders';
import { authActionCreators as actions } from '@/state/auth/actions';

/** What people can ask for before the workers are there, and how each hears that it has failed. */
const requests = [
  [actions.signIn, actions.signInFailed],
  [actions.createUserWithEmailAndPassword, actions.createUserWithEmailAndPasswordFailed],
  [actions.sendPasswordResetEmail, actions.sendPasswordResetEmailFailed],
] as const;

/**
 * Answers requests whose workers can't be loaded as if these had found no network. The button would stay busy until there is
 * one, and then sign in a person who has long turned to something else.
 */
export function refuseRequests(
  withdraw: (matches: (action: Action) => boolean) => Action[],
  dispatch: Dispatch,
): void {
  const error = getAuthPromiseError({ code: 'auth/network-request-failed' });
  for (const [request, failed] of requests) {
    if (withdraw(request.match).length > 0) dispatch(failed(error));
  }
}
