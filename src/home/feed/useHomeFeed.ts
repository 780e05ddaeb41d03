import { NetworkStatus } from '@apollo/client';
import { useMemo } from 'react';
import { getTimezoneOffsetDate } from '@/base/time/timestamps';
import {
  GetHomeFeedDocument,
  useGetHomeFeedGreetingAndStoriesLazyQuery,
  useGetHomeFeedQuery,
} from '@/cloud/graphql/documents/homeFeed';
import type { HomeFeedComponent, HomeFeedPage } from '@/cloud/graphql/documents/homeFeedTypes';
import { useGraphqlClient } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useRefreshOnReturn } from '@/ui/shared/fetch/useRefreshOnReturn';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import { useInterval } from '../useInterval';

const GREETINGS_CHECK_INTERVAL = 1_800_000;

const localTime = () => ({ timestamp: getTimezoneOffsetDate().toISOString() });

/**
 * Local time that all queries of the feed send to the service. It stays the same, so that later queries find the cached
 * response.
 */
const startTime = localTime();

const doNothing = () => undefined;
const NO_PAGE: Partial<HomeFeedPage> = {};

/** Returns the loaded part of the feed, and functions that load more or refresh it. */
export function useHomeFeed() {
  const client = useGraphqlClient();
  const { data, previousData, loading, error, networkStatus, fetchMore, refetch } = useGetHomeFeedQuery({
    variables: startTime,
    freshness: 'stored',
    notifyOnNetworkStatusChange: true,
    // After a refresh, which only loads the first page, keep the later pages.
    refetchWritePolicy: 'merge',
  });
  // If a refresh fails, keep the previous feed.
  const page = (data ?? previousData)?.homeFeed ?? NO_PAGE;
  const components = useMemo(() => (page.data ?? []).filter(Boolean), [page.data]);

  async function loadMorePages() {
    const known = new Set(components.map(({ order }) => order));
    // After a refresh, the next pages may contain only known components. The list then wouldn't grow, and wouldn't
    // request another page. So load pages until one contains something new.
    const isKnown = ({ order }: HomeFeedComponent) => known.has(order);
    let last = page;
    while (last.has_more) {
      const { after } = last;
      const answer = await fetchMore({ variables: { after } });
      last = answer.data?.homeFeed ?? NO_PAGE;
      if (last.after === after || !last.data?.every(isKnown)) break;
    }
  }
  const nextPage = useNextPage(components, page.has_more ? loadMorePages : undefined);

  const refresh = () => refetch(localTime()).then(doNothing, doNothing);
  const failure = useQueryFailure({ loading, error, refetch: refresh });
  // Reloads the feed without a loading indicator, because the user may be reading it.
  useRefreshOnReturn(() =>
    client.query({ query: GetHomeFeedDocument, variables: localTime(), fetchPolicy: 'network-only' }),
  );

  const [loadGreeting] = useGetHomeFeedGreetingAndStoriesLazyQuery({ fetchPolicy: 'cache-and-network' });
  // Request the greeting and the stories regularly. The response updates them in the cached feed.
  useInterval(() => loadGreeting({ variables: localTime() }).catch(doNothing), GREETINGS_CHECK_INTERVAL);

  const isLoadingMore = networkStatus === NetworkStatus.fetchMore;
  return {
    components,
    nextPage,
    refresh,
    failure,
    isLoading: !isLoadingMore && networkStatus < NetworkStatus.ready,
    networkStatus,
  };
}
