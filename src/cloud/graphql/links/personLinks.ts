import { ApolloLink } from '@apollo/client';
import { defer, tap } from 'rxjs';
import { getUserId } from '@/state/auth/getUserId';

/** Whoever asked for it has left. Nobody has to be told. */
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

/** Each request goes out in the name of who is signed in by then. The answer, too, is for nobody else. */
export const samePersonLink = new ApolloLink((operation, forward) => {
  const check = () => {
    if (getUserId() !== operation.getContext().askedBy) throw new PersonLeftError(operation.operationName);
  };
  return defer(() => {
    check();
    return forward(operation).pipe(tap(check));
  });
});
