import { ApolloClient, type ApolloLink, InMemoryCache, type WatchQueryFetchPolicy } from '@apollo/client';
import { LocalState } from '@apollo/client/local-state';
import { GQL_CACHE_CONFIG } from './cache/config';
import { createLink } from './links/createLink';

interface NextPolicy {
  reason: 'after-fetch' | 'variables-changed';
  initialFetchPolicy: WatchQueryFetchPolicy;
}

/** A screen asks the service when it opens and when its variables change, and follows the cache otherwise. */
function nextFetchPolicy(current: WatchQueryFetchPolicy, { reason, initialFetchPolicy }: NextPolicy) {
  if (reason === 'variables-changed') return initialFetchPolicy;
  return current === 'network-only' || current === 'cache-and-network' ? 'cache-first' : current;
}

/**
 * The cache computes the fields that only the app knows whenever they are read. The library would add to each answer
 * what the same place of the last answer held.
 */
class CacheFields extends LocalState {
  override async execute<Data>({ remoteResult }: { remoteResult?: ApolloLink.Result<Data> }) {
    return remoteResult ?? { data: {} as Data };
  }
}

export const cache = new InMemoryCache(GQL_CACHE_CONFIG);

/**
 * The app's one client. Nothing of the first screen imports this module: workers load it when they need it
 * (`await import('@/cloud/graphql/client')`), views through the hooks beside it.
 */
export const graphqlClient = new ApolloClient({
  cache,
  link: createLink(),
  localState: new CacheFields(),
  defaultOptions: { watchQuery: { nextFetchPolicy } },
});
