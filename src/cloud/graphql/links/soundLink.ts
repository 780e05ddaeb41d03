import { ApolloLink } from '@apollo/client';
import { map } from 'rxjs';
import { takeOutNulls } from '@/cloud/soundLists';

/** Lets in what is sound. An operation's `onAnswer` hears the data as it came, which the cache copies: copies say nothing of gaps. */
export const soundLink = new ApolloLink((operation, forward) =>
  forward(operation).pipe(
    map((result) => {
      takeOutNulls(result.data, { source: operation.operationName ?? 'GraphQL' });
      operation.getContext().onAnswer?.(result.data);
      return result;
    }),
  ),
);
