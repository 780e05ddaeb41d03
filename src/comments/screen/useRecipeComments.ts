import { GetRecipeCommentsDocument } from '@/cloud/graphql/documents/comments';
import type { RecipeCommentsVariables } from '@/cloud/graphql/documents/commentTypes';
import { usePagedQuery } from '@/cloud/graphql/usePagedQuery';
import { useFailedComments } from '../sending/useFailedComments';

/**
 * Loads the comments of a recipe page by page, in the chosen order. Comments that couldn't be sent are returned as
 * `failed`.
 */
export function useRecipeComments(variables: RecipeCommentsVariables) {
  const failed = useFailedComments(variables.recipe_id);
  const pages = usePagedQuery(
    GetRecipeCommentsDocument,
    ({ recipeComments }) => recipeComments?.comments && recipeComments,
    { variables, freshness: 'opened' },
  );
  const { list, previousList } = pages;
  return {
    ...pages,
    comments: list?.comments ?? [],
    failed,
    /** Number of comments that match. Undefined until the service has returned it. */
    total: list?.total ?? undefined,
    /** Number of comments to show. While other comments are loading, this is the previous total. */
    shownTotal: (list ?? previousList)?.total ?? undefined,
  };
}
