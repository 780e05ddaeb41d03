import { NetworkStatus } from '@apollo/client';
import { useMemo } from 'react';
import { getTimezoneOffsetDate } from '@/base/time/timestamps';
import {
  GetHomeFeedDocument,
  useGetHomeFeedGreetingAndStoriesLazyQuery,
  useGetHomeFeedQuery,
} from '@/cloud/graphql/documents/homeFeed';
import type { HomeFeedComponent, HomeFeedPage } from '@/cloud/graphql/documents/homeFeedTypes';
import { useClient } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useAskAgain } from '@/ui/shared/fetch/useAskAgain';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import { useInterval } from '../useInterval';

const GREETINGS_CHECK_INTERVAL = 1_800_000;

const localTime = () => ({ timestamp: getTimezoneOffsetDate().toISOString() });

/** Every feed of this run asks by the same time, so that a later one finds the answer. */
const startTime = localTime();

const doNothing = () => undefined;
const NO_PAGE: Partial<HomeFeedPage> = {};

/** The feed as far as it has come, and the ways to more and newer of it. */
export function useHomeFeed() {
  const client = useClient();
  const { data, previousData, loading, error, networkStatus, fetchMore, refetch } = useGetHomeFeedQuery({
    variables: startTime,
    freshness: 'stored',
    notifyOnNetworkStatusChange: true,
    // A refresh brings the first page alone, and those that had come stay.
    refetchWritePolicy: 'merge',
  });
  // A refresh that failed takes nothing away.
  const page = (data ?? previousData)?.homeFeed ?? NO_PAGE;
  const components = useMemo(() => (page.data ?? []).filter(Boolean), [page.data]);

  async function askForMore() {
    const known = new Set(components.map(({ order }) => order));
    // After a refresh the next pages are known already: the list wouldn't grow, and nobody would ask for the others.
    const isKnown = ({ order }: HomeFeedComponent) => known.has(order);
    let last = page;
    while (last.has_more) {
      const { after } = last;
      const answer = await fetchMore({ variables: { after } });
      last = answer.data?.homeFeed ?? NO_PAGE;
      if (last.after === after || !last.data?.every(isKnown)) break;
    }
  }
  const nextPage = useNextPage(components, page.has_more ? askForMore : undefined);

  const refresh = () => refetch(localTime()).then(doNothing, doNothing);
  const failure = useQueryFailure({ loading, error, refetch: refresh });
  // Without a sign of it: somebody may be reading the feed.
  useAskAgain(() =>
    client.query({ query: GetHomeFeedDocument, variables: localTime(), fetchPolicy: 'network-only' }),
  );

  const [askGreeting] = useGetHomeFeedGreetingAndStoriesLazyQuery({ fetchPolicy: 'cache-and-network' });
  // The answer changes the feed's own records.
  useInterval(() => askGreeting({ variables: localTime() }).catch(doNothing), GREETINGS_CHECK_INTERVAL);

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
