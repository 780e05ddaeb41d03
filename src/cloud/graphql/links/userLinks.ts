import { ApolloLink } from '@apollo/client';
import { defer, Observable, tap } from 'rxjs';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';

/** Error of an operation whose user has signed out. It needn't be shown. */
export class SignedOutError extends Error {
  constructor(operationName = 'An operation') {
    super(`${operationName} was started by a user who has signed out`);
  }
}

/** Records which user starts the operation. Must come before all steps that wait or retry. */
export const userRecorderLink = new ApolloLink((operation, forward) => {
  operation.setContext({ startedBy: getUserId() });
  return forward(operation);
});

const hasUserChanged = (operation: ApolloLink.Operation) => getUserId() !== operation.getContext().startedBy;

/**
 * Returns an observable that fails as soon as the operation's user signs out. Use it in links that wait for something
 * other than a response, such as a photo upload, which may then never end.
 */
export const failOnSignOut = (operation: ApolloLink.Operation) =>
  new Observable<never>((observer) =>
    getStore().subscribe(() => {
      if (hasUserChanged(operation)) observer.error(new SignedOutError(operation.operationName));
    }),
  );

/** Rejects requests and responses if another user has signed in since. Otherwise they would use that user's token. */
export const sameUserLink = new ApolloLink((operation, forward) => {
  const check = () => {
    if (hasUserChanged(operation)) throw new SignedOutError(operation.operationName);
  };
  return defer(() => {
    check();
    return forward(operation).pipe(tap(check));
  });
});
