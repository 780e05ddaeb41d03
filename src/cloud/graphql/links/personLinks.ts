import { ApolloLink } from '@apollo/client';
import { defer, Observable, tap } from 'rxjs';
import { getStore } from '@/state/access/store';
import { getUserId } from '@/state/auth/getUserId';

/** The person who asked for it has left. Nobody has to be told. */
export class PersonLeftError extends Error {
  constructor(operationName = 'An operation') {
    super(`${operationName} was asked for by somebody who has left`);
  }
}

/** Stands before whatever waits or tries again. */
export const askedByLink = new ApolloLink((operation, forward) => {
  operation.setContext({ askedBy: getUserId() });
  return forward(operation);
});

const hasLeft = (operation: ApolloLink.Operation) => getUserId() !== operation.getContext().askedBy;

/**
 * Fails as soon as the person who has asked leaves: what waits for something else than an answer may wait in vain from then on.
 */
export const untilPersonLeaves = (operation: ApolloLink.Operation) =>
  new Observable<never>((observer) =>
    getStore().subscribe(() => {
      if (hasLeft(operation)) observer.error(new PersonLeftError(operation.operationName));
    }),
  );

/** Each request goes out in the name of the person who is signed in by then. The answer, too, is for nobody else. */
export const samePersonLink = new ApolloLink((operation, forward) => {
  const check = () => {
    if (hasLeft(operation)) throw new PersonLeftError(operation.operationName);
  };
  return defer(() => {
    check();
    return forward(operation).pipe(tap(check));
  });
});
