import { ApolloLink } from '@apollo/client';
import { CombinedGraphQLErrors } from '@apollo/client/errors';
import { concat, defer, map, retry, throwError, timer } from 'rxjs';
import { getBackoffDelay } from '@/base/backoff';
import { SignedOutError } from './userLinks';

function throwOnError(result: ApolloLink.Result): ApolloLink.Result {
  if (result.errors && !result.data) throw new CombinedGraphQLErrors(result);
  return result;
}

/**
 * Restarts a subscription whenever the service ends it, after growing pauses. The service also rejects subscriptions
 * while the identity provider is briefly unavailable.
 * A subscription only ends for good when the subscriber ends it or the user signs out.
 */
export const resubscribeLink = new ApolloLink((operation, forward) =>
  concat(
    defer(() => forward(operation)),
    throwError(() => new Error('The service ended the subscription')),
  ).pipe(
    map(throwOnError),
    retry({
      resetOnSuccess: true,
      delay: (error, count) =>
        error instanceof SignedOutError
          ? throwError(() => error)
          : timer(getBackoffDelay({ attempt: count - 1 })),
    }),
  ),
);
