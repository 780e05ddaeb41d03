import { NetworkStatus } from '@apollo/client';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useGetRecipeCommentsQuery } from '@/cloud/graphql/documents/comments';
import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useNextPage } from '@/ui/shared/lists/useNextPage';
import { useFailedComments } from '../sending/useFailedComments';

/** The comments of a recipe in the chosen order, page by page. What could not be sent comes first. */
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
  const keep = useEffectEvent(() => {
    if (!loading) lastTotal.current = total;
  });
  useEffect(() => keep());

  const isStarting = loading && networkStatus !== NetworkStatus.fetchMore;
  const nextPage = useNextPage(
    comments,
    has_more && !isStarting ? () => fetchMore({ variables: { ...variables, after } }) : undefined,
  );
  return {
    comments: comments ?? [],
    failed,
    /** Missing until the service has said it. */
    total: total ?? undefined,
    /** While others are asked for, the last one stays. */
    shownTotal: (loading && lastTotal.current) || (total ?? undefined),
    isLoading: loading,
    failure,
    isRefetching: networkStatus === NetworkStatus.refetch,
    nextPage,
    refresh: () => void refetch().catch(() => undefined),
  };
}
