import { NetworkStatus, type OperationVariables, type TypedDocumentNode } from '@apollo/client';
import { filter, firstValueFrom } from 'rxjs';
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
  const { data, previousData, loading, error, networkStatus, refetch, fetchMore, observable } = query;
  const list = (data && getList(data as Data)) ?? undefined;

  /** Returns the list as soon as it isn't loading. */
  async function awaitList() {
    const result = await firstValueFrom(observable.pipe(filter((latest) => !latest.loading)));
    return result.data && getList(result.data as Data);
  }
  async function requestNextPage(): Promise<void> {
    // If the first page is loading again, wait for it. Otherwise the next page would follow the old list.
    const { after, has_more } = (await awaitList()) ?? {};
    if (!has_more) return;
    const { variables } = observable;
    const { data: page } = await fetchMore({ variables: { after } as Partial<Variables> });
    // Read the list again. The client does so only later, and not at all if a reload has replaced the list meanwhile.
    await observable.reobserve();
    const cursor = (await awaitList())?.after;
    const isExpected = cursor === after || cursor === (page && getList(page as Data)?.after);
    // After such a reload the page didn't fit any more. Request the one that follows the new list. Also do so if the
    // variables have changed: the view may have reported the end of the new list meanwhile.
    if (!isExpected || observable.variables !== variables) await requestNextPage();
  }

  return {
    /** The list with its loaded pages. Undefined before the first response. */
    list,
    /** While the list is loading for other variables, the list for the previous ones. */
    previousList: (loading && !list && previousData && getList(previousData as Data)) || undefined,
    isLoading: loading,
    failure: useQueryFailure({ loading, error: error ?? (!loading && !list), refetch }),
    nextPage: useNextPage(list, list?.has_more ? requestNextPage : undefined),
    /** Whether a list that the user sees is loading again. Without a list, `failure` shows the attempts. */
    isRefreshing: networkStatus === NetworkStatus.refetch && !!list,
    refresh: () => void refetch().catch(() => undefined),
  };
}
