import { graphqlClient } from '@/cloud/graphql/client';
import { refetchActive } from '@/cloud/graphql/refetchActive';

/**
 * Asks what was said while the connection was away, where that is short enough to be read again as a whole. The preview of a
 * recipe's page is the head of the list that the comments' screen shows: read again below that screen, it would take the
 * further pages away from a person who reads them.
 */
export function catchUp(hasPreview: boolean): void {
  refetchActive(graphqlClient, 'GetCommentWithReplies');
  // A person who came here without a connection has none to choose from.
  refetchActive(graphqlClient, 'GetCommentTypes');
  if (hasPreview) refetchActive(graphqlClient, 'GetRecipeOverviewComments');
}
