import { ApolloLink } from '@apollo/client';
import { RetryLink } from '@apollo/client/link/retry';
import { OperationTypeNode } from 'graphql';
import { TimeoutError } from 'rxjs';
import { commentLink } from './commentLink';
import { debounceLink } from './debounceLink';
import { errorLink } from './errorLink';
import { languageLink, refreshLink } from './headerLinks';
import { httpLink } from './httpLink';
import { askedByLink, PersonLeftError, samePersonLink } from './personLinks';
import { realtimeLink } from './realtimeLink';
import { resumeLink } from './resumeLink';
import { soundLink } from './soundLink';

const isSubscription = ({ operationType }: ApolloLink.Operation) =>
  operationType === OperationTypeNode.SUBSCRIPTION;

/**
 * A caller that has waited for a silent service all the time that a request may take is told so, and not kept for four more.
 */
const retryIf = (error: unknown) => !(error instanceof TimeoutError || error instanceof PersonLeftError);
const retryLink = new RetryLink({ attempts: { retryIf } });

/** The steps of every operation on its way out; its results come back through them in the opposite order. */
export function createLink(): ApolloLink {
  return ApolloLink.from([
    askedByLink,
    debounceLink,
    commentLink,
    ApolloLink.split(isSubscription, resumeLink, retryLink),
    errorLink,
    refreshLink,
    languageLink,
    soundLink,
    samePersonLink,
    ApolloLink.split(isSubscription, realtimeLink, httpLink),
  ]);
}
