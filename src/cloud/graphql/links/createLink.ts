import { ApolloLink } from '@apollo/client';
import { ServerError } from '@apollo/client/errors';
import { RetryLink } from '@apollo/client/link/retry';
import { OperationTypeNode } from 'graphql';
import { TimeoutError } from 'rxjs';
import { serverErrors } from '@/state/network/serverErrors';
import { cleanResponseLink } from './cleanResponseLink';
import { commentLink } from './commentLink';
import { debounceLink } from './debounceLink';
import { errorLink } from './errorLink';
import { languageLink, refreshLink } from './headerLinks';
import { httpLink } from './httpLink';
import { realtimeLink } from './realtimeLink';
import { resubscribeLink } from './resubscribeLink';
import { SignedOutError, sameUserLink, userRecorderLink } from './userLinks';

const isSubscription = ({ operationType }: ApolloLink.Operation) =>
  operationType === OperationTypeNode.SUBSCRIPTION;

/**
 * Don't retry after a timeout: the caller has already waited for the longest time that a request may take. Don't retry
 * at once either while the whole cloud is failing.
 */
const retryIf = (error: unknown) =>
  !(error instanceof TimeoutError || error instanceof SignedOutError) &&
  !(ServerError.is(error) && serverErrors.isCloudFailing);
const retryLink = new RetryLink({ attempts: { retryIf } });

/**
 * Returns the chain of links that every operation passes on its way to the service. Responses pass them in reverse
 * order.
 */
export function createLink(): ApolloLink {
  return ApolloLink.from([
    userRecorderLink,
    debounceLink,
    commentLink,
    ApolloLink.split(isSubscription, resubscribeLink, retryLink),
    errorLink,
    refreshLink,
    languageLink,
    cleanResponseLink,
    sameUserLink,
    ApolloLink.split(isSubscription, realtimeLink, httpLink),
  ]);
}
