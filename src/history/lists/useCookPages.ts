import type { OperationVariables, TypedDocumentNode } from '@apollo/client';
import { useState } from 'react';
import { graphqlLog } from '@/base/log';
import { useQuery } from '@/cloud/graphql/hooks';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useNextPage } from '@/ui/shared/lists/useNextPage';

export const PAGE_SIZE = 20;

type PageVariables = OperationVariables & { after?: string | null; limit?: number };

interface Cursor {
  after?: string | null;
  has_more?: boolean;
}

/**
 * Loads a list of cooks page by page. The screen around the list requests the first page, and all shown pages again
 * when the user returns.
 */
export function useCookPages<Data>(
  document: TypedDocumentNode<Data, PageVariables>,
  /** Returns the list's cursor from a response. Undefined or null if the response contains no list. */
  getCursor: (data: Data) => Cursor | null | undefined,
) {
  const variables: PageVariables = { limit: PAGE_SIZE };
  const query = useQuery(document, { variables, freshness: 'stored' });
  const { data, loading, error, refetch, fetchMore } = query;
  const page = data ? getCursor(data as Data) : undefined;
  const failure = useQueryFailure({ loading, error: error ?? (!loading && !page), refetch });
  const [isRefreshing, setRefreshing] = useState(false);
  const { after, has_more } = page ?? {};

  const nextPage = useNextPage(page, has_more ? () => fetchMore({ variables: { after } }) : undefined);
  async function refresh() {
    setRefreshing(true);
    // Only log the error here. The query itself reports the failure to the user.
    await refetch().catch((reason) => graphqlLog.error('cooking history:', reason));
    setRefreshing(false);
  }
  return {
    data,
    /** Whether the list has loaded. Before that, an empty list doesn't mean that there are no cooks. */
    isKnown: !!page,
    failure,
    nextPage,
    isRefreshing,
    refresh: () => void refresh(),
  };
}
