import { NetworkStatus, type OperationVariables, type TypedDocumentNode } from '@apollo/client';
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
  // While the first page is loading again, don't request the next one: it would follow the old list.
  const hasNextPage = list?.has_more && (!loading || networkStatus === NetworkStatus.fetchMore);
  const loadNextPage = () => fetchMore({ variables: { after: list?.after } as Partial<Variables> });
  return {
    /** The list with its loaded pages. Undefined before the first response. */
    list,
    /** While the list is loading for other variables, the list for the previous ones. */
    previousList: (loading && !list && previousData && getList(previousData as Data)) || undefined,
    isLoading: loading,
    failure: useQueryFailure({ loading, error: error ?? (!loading && !list), refetch }),
    nextPage: useNextPage(list, hasNextPage ? loadNextPage : undefined),
    isRefreshing: networkStatus === NetworkStatus.refetch,
    refresh: () => void refetch().catch(() => undefined),
  };
}
