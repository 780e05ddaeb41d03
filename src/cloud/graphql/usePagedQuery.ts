import { NetworkStatus, type OperationVariables, type TypedDocumentNode } from '@apollo/client';
import { useEffect, useEffectEvent, useRef } from 'react';
import { wait } from '@/base/wait';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import type { Page } from './documents/cookingHistoryTypes';
import { type QueryOptions, useQuery } from './hooks';
import { useQueryFailure } from './useQueryFailure';

type PageVariables = OperationVariables & { after?: string | null };

/** Loads a list page by page. */
export function usePagedQuery<Data, Variables extends PageVariables, List extends Page<object>>(
  document: TypedDocumentNode<Data, Variables>,
  /** Returns the list from a response. A response without a list counts as a failure. */
  getList: (data: Data) => List | null | undefined,
  options: QueryOptions<Data, Variables>,
) {
  const query = useQuery(document, options);
  const { data, previousData, loading, error, networkStatus, refetch, fetchMore } = query;
  const list = (data && getList(data as Data)) ?? undefined;

  async function requestNextPage() {
    await fetchMore({ variables: { after: list?.after } as Partial<Variables> });
    // The client adds the page to `list` in a timer, but not while another request is running. Wait for that timer:
    // otherwise the view could request the same page again and again.
    await wait(0);
  }
  // While the first page is loading again, don't request the next one: it would follow the old list.
  const isReloading = loading && networkStatus !== NetworkStatus.fetchMore;
  const nextPage = useNextPage(list, list?.has_more && !isReloading ? requestNextPage : undefined);
  // If the user reaches the end of the list during a reload, request the next page afterwards. The view reports the end
  // only once.
  const isNextPageDue = useRef(false);
  function loadNextPage() {
    isNextPageDue.current = isReloading && !!list;
    return nextPage.load();
  }
  const loadDuePage = useEffectEvent(() => {
    if (isNextPageDue.current) void loadNextPage();
  });
  useEffect(() => {
    if (!isReloading) loadDuePage();
  }, [isReloading]);

  return {
    /** The list with its loaded pages. Undefined before the first response. */
    list,
    /** While the list is loading for other variables, the list for the previous ones. */
    previousList: (loading && !list && previousData && getList(previousData as Data)) || undefined,
    isLoading: loading,
    failure: useQueryFailure({ loading, error: error ?? (!loading && !list), refetch }),
    nextPage: { ...nextPage, load: loadNextPage },
    /** Whether a list that the user sees is loading again. Without a list, `failure` shows the attempts. */
    isRefreshing: networkStatus === NetworkStatus.refetch && !!list,
    refresh: () => void refetch().catch(() => undefined),
  };
}
