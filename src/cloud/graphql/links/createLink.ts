import { ApolloLink } from '@apollo/client';
import { RetryLink } from '@apollo/client/link/retry';
import { OperationTypeNode } from 'graphql';
import { commentLink } from './commentLink';
import { debounceLink } from './debounceLink';
import { errorLink } from './errorLink';
import { languageLink, refreshLink } from './headerLinks';
import { httpLink } from './httpLink';
import { realtimeLink } from './realtimeLink';

/** The steps of every operation on its way out; its results come back through them in the opposite order. */
export function createLink(): ApolloLink {
  return ApolloLink.from([
    debounceLink,
    commentLink,
    new RetryLink(),
    errorLink,
    refreshLink,
    languageLink,
    ApolloLink.split(
      ({ operationType }) => operationType === OperationTypeNode.SUBSCRIPTION,
      realtimeLink,
      httpLink,
    ),
  ]);
}
