import type { ApolloClient } from '@apollo/client';

/** Brings the lists of shared appliances up to date that somebody is reading. */
export function refetchSharedDevices(client: ApolloClient): void {
  client.refetchQueries({
    include: 'active',
    onQueryUpdated: ({ queryName }) => queryName === 'GetSharedDevices',
  });
}
