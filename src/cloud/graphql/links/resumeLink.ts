import { ApolloLink } from '@apollo/client';
import { CombinedGraphQLErrors } from '@apollo/client/errors';
import { concat, defer, map, retry, throwError, timer } from 'rxjs';
import { getBackoffDelay } from '@/base/backoff';
import { PersonLeftError } from './personLinks';

function throwRefusal(result: ApolloLink.Result): ApolloLink.Result {
  if (result.errors && !result.data) throw new CombinedGraphQLErrors(result);
  return result;
}

/**
 * Begins a subscription again whenever it ends, after growing pauses: the service refuses it also while the identity provider
 * is away for some seconds. Only the subscriber ends it, or the person's leaving.
 */
export const resumeLink = new ApolloLink((operation, forward) =>
  concat(
    defer(() => forward(operation)),
    throwError(() => new Error('The service ended the subscription')),
  ).pipe(
    map(throwRefusal),
    retry({
      resetOnSuccess: true,
      delay: (error, count) =>
        error instanceof PersonLeftError
          ? throwError(() => error)
          : timer(getBackoffDelay({ attempt: count - 1 })),
    }),
  ),
);
