import { graphqlClient } from '@/cloud/graphql/client';
import { refetchActive } from '@/cloud/graphql/refetchActive';

/**
 * Refetches comments after an interrupted connection. Set `hasPreview` only on a recipe's page, which shows the first
 * comments as a preview. If the preview were refetched while the comments screen is open, the list there would lose the
 * further pages that the user has loaded.
 */
export function catchUp(hasPreview: boolean): void {
  refetchActive(graphqlClient, 'GetCommentWithReplies');
  // Load the comment types, in case the user has opened the comments offline.
  refetchActive(graphqlClient, 'GetCommentTypes');
  if (hasPreview) refetchActive(graphqlClient, 'GetRecipeOverviewComments');
}
