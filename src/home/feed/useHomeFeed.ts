import { NetworkStatus } from '@apollo/client';
import { useMemo, useRef } from 'react';
import { getTimezoneOffsetDate } from '@/base/time/timestamps';
import {
  useGetHomeFeedGreetingAndStoriesLazyQuery,
  useGetHomeFeedQuery,
} from '@/cloud/graphql/documents/homeFeed';
import type { HomeFeedComponent, HomeFeedPage } from '@/cloud/graphql/documents/homeFeedTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useInterval } from '../useInterval';

const GREETINGS_CHECK_INTERVAL = 1_800_000;

const localTime = () => ({ timestamp: getTimezoneOffsetDate().toISOString() });

/** Every feed of this run asks by the same time, so that a later one finds the answer. */
const startTime = localTime();

const doNothing = () => undefined;
const NO_PAGE: Partial<HomeFeedPage> = {};

/** The feed as far as it has come, and the ways to more and newer of it. */
export function useHomeFeed() {
  const { data, previousData, loading, error, networkStatus, fetchMore, refetch } = useGetHomeFeedQuery({
    variables: startTime,
    notifyOnNetworkStatusChange: true,
    // A refresh brings the first page alone, and those that had come stay.
    refetchWritePolicy: 'merge',
  });
  // A refresh that failed takes nothing away.
  const page = (data ?? previousData)?.homeFeed ?? NO_PAGE;
  const components = useMemo(() => (page.data ?? []).filter(Boolean), [page.data]);

  const isAsking = useRef(false);
  const hasFailed = useRef(false);
  async function loadMore() {
    if (isAsking.current) return;
    isAsking.current = true;
    hasFailed.current = false;
    const known = new Set(components.map(({ order }) => order));
    // After a refresh the next pages are known already: the list wouldn't grow, and nobody would ask for the others.
    const isKnown = ({ order }: HomeFeedComponent) => known.has(order);
    try {
      let last = page;
      while (last.has_more) {
        const { after } = last;
        const answer = await fetchMore({ variables: { after } });
        last = answer.data?.homeFeed ?? NO_PAGE;
        if (last.after === after || !last.data?.every(isKnown)) break;
      }
    } catch {
      hasFailed.current = true;
    } finally {
      isAsking.current = false;
    }
  }

  /** The list tells of its end only once. Call this whenever it has come to rest. */
  const retryMore = () => {
    if (hasFailed.current) void loadMore();
  };

  const refresh = () => refetch(localTime()).then(doNothing, doNothing);
  const failure = useQueryFailure({ loading, error, refetch: refresh });

  const [askGreeting] = useGetHomeFeedGreetingAndStoriesLazyQuery({ fetchPolicy: 'cache-and-network' });
  // The answer changes the feed's own records.
  useInterval(() => askGreeting({ variables: localTime() }).catch(doNothing), GREETINGS_CHECK_INTERVAL);

  const isLoadingMore = networkStatus === NetworkStatus.fetchMore;
  return {
    components,
    loadMore,
    retryMore,
    refresh,
    failure,
    isLoadingMore,
    isLoading: !isLoadingMore && networkStatus < NetworkStatus.ready,
    networkStatus,
  };
}
