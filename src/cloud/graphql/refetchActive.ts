import type { ApolloClient } from '@apollo/client';

/** Asks a query of this name again wherever somebody is reading its answer. */
export function refetchActive(client: ApolloClient, name: string): void {
  client.refetchQueries({
    include: 'active',
    onQueryUpdated: ({ queryName }) => queryName === name,
  });
}
