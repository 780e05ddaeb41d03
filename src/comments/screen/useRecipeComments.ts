import { NetworkStatus } from '@apollo/client';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useGetRecipeCommentsQuery } from '@/cloud/graphql/documents/comments';
import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import { useFailedComments } from '../sending/useFailedComments';

/**
 * Loads the comments of a recipe page by page, in the chosen order. Comments that couldn't be sent are returned as
 * `failed`.
 */
export function useRecipeComments(variables: RecipeCommentsVariables) {
  const query = useGetRecipeCommentsQuery({
    variables,
    freshness: 'opened',
    notifyOnNetworkStatusChange: true,
  });
  const { data, loading, networkStatus, refetch, fetchMore } = query;
  const failure = useQueryFailure(query);
  const failed = useFailedComments(variables.recipe_id);
  const { comments, total, has_more, after } = data?.recipeComments ?? {};
  const lastTotal = useRef(total);
  const storeTotal = useEffectEvent(() => {
    if (!loading) lastTotal.current = total;
  });
  useEffect(() => storeTotal());

  const isStarting = loading && networkStatus !== NetworkStatus.fetchMore;
  const nextPage = useNextPage(
    comments,
    has_more && !isStarting ? () => fetchMore({ variables: { ...variables, after } }) : undefined,
  );
  return {
    comments: comments ?? [],
    failed,
    /** Number of comments that match. Undefined until the service has returned it. */
    total: total ?? undefined,
    /** Number of comments to show. While other comments are loading, this is the previous total. */
    shownTotal: (loading && lastTotal.current) || (total ?? undefined),
    isLoading: loading,
    failure,
    isRefetching: networkStatus === NetworkStatus.refetch,
    nextPage,
    refresh: () => void refetch().catch(() => undefined),
  };
}
