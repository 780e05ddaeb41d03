import type { ApolloClient } from '@apollo/client';

/** Reloads the query of this name in all views that use it. */
export function refetchActiveQuery(client: ApolloClient, name: string): void {
  client.refetchQueries({
    include: 'active',
    onQueryUpdated: ({ queryName }) => queryName === name,
  });
}
