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

/** A list of cooks, a page at a time. The screen around it asks for the first one, and for all that are shown when somebody comes back. */
export function useCookPages<Data>(
  document: TypedDocumentNode<Data, PageVariables>,
  /** Gives nothing of an answer without a list. */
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
    // A failure shows in the query itself.
    await refetch().catch((reason) => graphqlLog.error('cooking history:', reason));
    setRefreshing(false);
  }
  return {
    data,
    /** Else an empty list says nothing yet. */
    isKnown: !!page,
    failure,
    nextPage,
    isRefreshing,
    refresh: () => void refresh(),
  };
}
