import { CombinedGraphQLErrors } from '@apollo/client/errors';
import { ErrorLink } from '@apollo/client/link/error';
import { from, switchMap } from 'rxjs';
import { graphqlLog } from '@/base/log';
import { getNewToken } from '@/cloud/identityToken';

const UNAUTHORIZED = 'Unauthorized';

/** Logs errors, and retries a rejected operation once with a new token. Headers are never logged. */
export const errorLink = new ErrorLink(({ error, operation, forward }) => {
  if (!CombinedGraphQLErrors.is(error)) {
    graphqlLog.error('Network Error:', error);
    return undefined;
  }
  for (const graphqlError of error.errors) {
    graphqlLog.error('GraphQL Error:', graphqlError, { operation: operation.operationName });
  }
  if (!error.errors.some(({ message }) => message === UNAUTHORIZED)) return undefined;
  // Retry the operation. The next step of the link reads the new token from the store. The caller receives this second
  // response, even if it is an error.
  return from(getNewToken()).pipe(switchMap(() => forward(operation)));
});

/** Error handler for callers that do nothing but log errors. */
export function graphqlErrorLogger(error: { message: string }): void {
  graphqlLog.error(error.message);
}
