import { CombinedGraphQLErrors } from '@apollo/client/errors';
import { ErrorLink } from '@apollo/client/link/error';
import { from, switchMap } from 'rxjs';
import { graphqlLog } from '@/base/log';
import { getNewToken } from '@/cloud/identityToken';

const UNAUTHORIZED = 'Unauthorized';

/** Logs what fails, and sends a refused operation once more with a new token. Headers are never logged. */
export const errorLink = new ErrorLink(({ error, operation, forward }) => {
  if (!CombinedGraphQLErrors.is(error)) {
    graphqlLog.error('Network Error:', error);
    return undefined;
  }
  for (const graphqlError of error.errors) {
    graphqlLog.error('GraphQL Error:', graphqlError, { operation: operation.operationName });
  }
  if (!error.errors.some(({ message }) => message === UNAUTHORIZED)) return undefined;
  // The next step takes the new token from the store. What comes back now goes straight to the caller.
  return from(getNewToken()).pipe(switchMap(() => forward(operation)));
});

/** For callers that only log a failure. */
export function graphqlErrorLogger(error: { message: string }): void {
  graphqlLog.error(error.message);
}
