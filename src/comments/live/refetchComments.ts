import { graphqlClient } from '@/cloud/graphql/client';
import { refetchActiveQuery } from '@/cloud/graphql/refetchActiveQuery';

/**
 * Refetches comments after an interrupted connection. Set `hasPreview` only on a recipe's page, which shows the first
 * comments as a preview. If the preview were refetched while the comments screen is open, the list there would lose the
 * further pages that the user has loaded.
 */
export function refetchComments(hasPreview: boolean): void {
  refetchActiveQuery(graphqlClient, 'GetCommentWithReplies');
  // Load the comment types, in case the user has opened the comments offline.
  refetchActiveQuery(graphqlClient, 'GetCommentTypes');
  if (hasPreview) refetchActiveQuery(graphqlClient, 'GetRecipeOverviewComments');
}
