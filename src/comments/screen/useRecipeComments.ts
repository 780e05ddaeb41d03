import { NetworkStatus } from '@apollo/client';
import { useEffect, useEffectEvent, useRef } from 'react';
import { useGetRecipeCommentsQuery } from '@/cloud/graphql/documents/comments';
import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { useQueryFailure } from '@/cloud/graphql/useQueryFailure';
import { useFailedComments } from '../sending/useFailedComments';

/** The comments of a recipe in the chosen order, page by page. What could not be sent comes first. */
export function useRecipeComments(variables: RecipeCommentsVariables) {
  const query = useGetRecipeCommentsQuery({
    variables,
    fetchPolicy: 'cache-and-network',
    notifyOnNetworkStatusChange: true,
  });
  const { data, loading, networkStatus, refetch, fetchMore } = query;
  const failure = useQueryFailure(query);
  const failed = useFailedComments(variables.recipe_id);
  const { comments, total, has_more, after } = data?.recipeComments ?? {};
  const count = total ?? 0;
  const lastCount = useRef(count);
  const keep = useEffectEvent(() => {
    if (!loading) lastCount.current = count;
  });
  useEffect(() => keep());

  const loadMore = () => {
    fetchMore({ variables: { ...variables, after } }).catch(() => undefined);
  };
  return {
    comments: comments ?? [],
    failed,
    total: count,
    /** While others are asked for, the last count stays. */
    shownTotal: loading && lastCount.current ? lastCount.current : count,
    isLoading: loading,
    failure,
    isRefetching: networkStatus === NetworkStatus.refetch,
    isFetchingMore: networkStatus === NetworkStatus.fetchMore,
    loadMore: has_more && !loading ? loadMore : undefined,
    refresh: () => void refetch().catch(() => undefined),
  };
}
