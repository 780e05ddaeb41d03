import { ApolloClient, type ApolloLink, InMemoryCache, type WatchQueryFetchPolicy } from '@apollo/client';
import { LocalState } from '@apollo/client/local-state';
import { GQL_CACHE_CONFIG } from './cache/config';
import { createLink } from './links/createLink';

interface NextPolicy {
  reason: 'after-fetch' | 'variables-changed';
  initialFetchPolicy: WatchQueryFetchPolicy;
}

/**
 * Returns the fetch policy for a watched query's next request. Queries request data when their screen opens and when
 * their variables change. Otherwise they use the cache.
 */
function nextFetchPolicy(current: WatchQueryFetchPolicy, { reason, initialFetchPolicy }: NextPolicy) {
  if (reason === 'variables-changed') return initialFetchPolicy;
  return current === 'network-only' || current === 'cache-and-network' ? 'cache-first' : current;
}

/**
 * Leaves fields with `@client` to the cache, which computes them on every read. By default, the library would copy
 * their values from the same position in the previous response.
 */
class CacheFields extends LocalState {
  override async execute<Data>({ remoteResult }: { remoteResult?: ApolloLink.Result<Data> }) {
    return remoteResult ?? { data: {} as Data };
  }
}

export const cache = new InMemoryCache(GQL_CACHE_CONFIG);

/**
 * The app's only GraphQL client. Code for the first screen must not import this module, because it would load the whole
 * library.
 * Workers load it on demand (`await import('@/cloud/graphql/client')`), and views use the hooks in this folder.
 */
export const graphqlClient = new ApolloClient({
  cache,
  link: createLink(),
  localState: new CacheFields(),
  defaultOptions: { watchQuery: { nextFetchPolicy } },
});
